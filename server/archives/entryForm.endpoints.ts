/**
 * The endpoints for the form in which a volunteer writes an archive entry: the questionnaire, the draft, and the
 * submission.
 *
 * The form for a known consultee sends the answers and the consultee's `id`. The form for a new consultee sends the
 * answers and personal data. It sends an `id` as well if the volunteer has entered the phone number of a known
 * consultee, and wants to add the entry to that consultee's archive.
 */

import { ENTRY_STATE, SAVE_RESULT, type ArchiveAnswer } from '../../src/apis/records/archives'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { getArchives, type Consultee, type Draft } from './archives'
import { getConsultees, getRequestedConsultee } from './consultees'
import { toPersonRecord } from './person'
import { QUESTIONNAIRE, type Answers } from './questionnaire'
import { parseCompletePerson, parseList, parsePersonDraft, requireMobileNumber, requireVolunteer } from './requests'

export default defineEndpoints({
  /** The questionnaire for a new entry, with the volunteer's draft. */
  fillInArchives(call) {
    requireVolunteer(call)
    const consultee = findRequestedConsultee(call)
    const draft = findDraft(call, consultee?.id)
    const person = consultee ?? draft?.person
    return {
      consultInfo: person && {
        ...toPersonRecord(person),
        consultId: consultee?.id,
        consultName: person.name,
        consultPhone: person.phone,
      },
      archivesId: QUESTIONNAIRE.id,
      archivesContentId: draft?.id ?? 0,
      archivesVOList: QUESTIONNAIRE.questions.map(({ id, type, text, isRequired, options }) => ({
        id,
        type,
        issuesTopic: text,
        issuesContent: options,
        isFillIn: Number(isRequired),
        fillInOptionList: draft?.answers.get(id) ?? '',
      })),
    }
  },

  /** Saves a draft, or submits an entry. */
  archivesAddOrUpdate(call) {
    requireVolunteer(call)
    const { enable: state, fillInOptionList: answersJson } = call.fields
    const answerList = parseList<ArchiveAnswer>(answersJson)
    const answers = new Map(answerList.map(({ id, content }) => [id, String(content)]))

    const consultee = findRequestedConsultee(call)
    const phoneOwner = getConsultees(call).find(({ phone }) => phone === call.fields.phone)
    // The app then sends the request again with the id of this consultee. For a submission, it asks the volunteer
    // first.
    if (!consultee && phoneOwner) return { state: SAVE_RESULT.CONSULTEE_EXISTS, id: phoneOwner.id }

    const isDraft = Number(state) === ENTRY_STATE.DRAFT
    const savedConsulteeId = isDraft ? saveDraft(call, answers) : submitEntry(call, consultee, answers)
    return { state: SAVE_RESULT.SAVED, id: savedConsulteeId }
  },
})

/** Returns the consultee whose `id` the app has sent. Without an `id`, the entry is about a new consultee. */
const findRequestedConsultee = (call: Call) => (call.fields.id ? getRequestedConsultee(call) : undefined)

/**
 * Whether the form for a new consultee has sent the request. Only this form sends personal data, but it may leave out
 * blank fields.
 */
const isFromNewConsulteeForm = ({ fields }: Call) => 'name' in fields || 'phone' in fields

/**
 * Returns the `consulteeId` with which the draft of the form is stored. The form for a new consultee has a draft
 * without one, even if the volunteer has entered the phone number of a known consultee.
 */
const getDraftConsulteeId = (call: Call) => (isFromNewConsulteeForm(call) ? undefined : getRequestedConsultee(call).id)

/** Finds the volunteer's draft about a consultee, or the draft about a new consultee if there is no `consulteeId`. */
function findDraft(call: Call, consulteeId: number | undefined): Draft | undefined {
  const { userId } = call.requireUser()
  return getArchives(call.db).drafts.find((draft) => draft.volunteerId === userId && draft.consulteeId === consulteeId)
}

/** Removes the draft of the form that has sent the request, if there is one. */
function removeDraft(call: Call) {
  const archives = getArchives(call.db)
  const removedDraft = findDraft(call, getDraftConsulteeId(call))
  archives.drafts = archives.drafts.filter((draft) => draft !== removedDraft)
}

/** Replaces the draft of the form. Returns the id of the consultee whom the draft is about, unless they are new. */
function saveDraft(call: Call, answers: Answers): number | undefined {
  const { db, fields } = call
  const consulteeId = getDraftConsulteeId(call)
  const person = isFromNewConsulteeForm(call) ? { ...parsePersonDraft(call), phone: fields.phone ?? '' } : undefined
  removeDraft(call)
  const volunteerId = call.requireUser().userId
  getArchives(db).drafts.push({ id: db.createId(), volunteerId, consulteeId, person, answers })
  return consulteeId
}

/** Adds the entry, and also the consultee if they are new. Returns the id of the consultee. */
function submitEntry(call: Call, knownConsultee: Consultee | undefined, answers: Answers): number {
  const { db } = call
  const isIncomplete = QUESTIONNAIRE.questions.some(({ id, isRequired }) => isRequired && !answers.get(id))
  if (isIncomplete) throwRejection('请完善必填信息')
  const { id: consulteeId } = knownConsultee ?? addConsultee(call)
  getArchives(db).entries.unshift({ id: db.createId(), consulteeId, submittedAt: db.now(), answers })
  removeDraft(call)
  return consulteeId
}

function addConsultee(call: Call): Consultee {
  const { db, fields } = call
  const consultee = {
    ...parseCompletePerson(call),
    phone: requireMobileNumber(fields.phone),
    id: db.createId(),
    volunteerId: call.requireUser().userId,
  }
  getArchives(db).consultees.unshift(consultee)
  return consultee
}
