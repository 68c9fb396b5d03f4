import {
  ENTRY_STATE,
  ARCHIVE_QUESTION_TYPE,
  SAVE_RESULT,
  type AnsweredQuestion,
  type ArchiveAnswer,
} from '../../src/apis/records/archives'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { DAY, inMilliseconds } from '../core/time'
import {
  getArchives,
  QUESTIONNAIRE,
  questions,
  type Answers,
  type Consultee,
  type Draft,
  type Question,
} from './archives'
import { getConsultee, getConsultees, getEntriesAbout, getRequestedPage, requireMobileNumber } from './consultees'
import { getRegionNames, parseCompletePerson, parseList, parsePerson, requireVolunteer, toPersonRecord } from './person'

/**
 * The entries in the archives of consultees: the questionnaire for a new entry, its draft, and the submitted entries.
 */

const YEAR = 365.25 * DAY

export default defineEndpoints({
  getConsultArchivesList(call) {
    const entries = getEntriesAbout(call, getConsultee(call))
    return getRequestedPage(call, entries).map(({ id, submittedAt }) => ({
      id,
      submitTime: inMilliseconds(submittedAt),
    }))
  },

  /** The questionnaire for a new entry, with the volunteer's draft. */
  fillInArchives(call) {
    const consultee = getKnownConsultee(call)
    const draft = findDraft(call, consultee)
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
      archivesVOList: questions.map(({ id, type, text, isRequired, options }) => ({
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
    const { enable, fillInOptionList } = call.fields
    const answerList = parseList<ArchiveAnswer>(fillInOptionList)
    const answers = new Map(answerList.map(({ id, content }) => [id, String(content)]))
    return Number(enable) === ENTRY_STATE.DRAFT ? saveDraft(call, answers) : submitEntry(call, answers)
  },

  getConsultContentInfo(call) {
    const { db, fields, origin } = call
    const entry = getArchives(db).entries.find(({ id }) => id === Number(fields.id)) ?? rejectRequest('档案不存在')
    const consultee = getConsultee(call, entry.consulteeId)
    return {
      archivesName: QUESTIONNAIRE.name,
      consultInfo: {
        consultName: consultee.name,
        consultPhone: consultee.phone,
        sex: consultee.sex,
        age: Math.floor((db.now() - (consultee.birthDate ?? db.now())) / YEAR),
        cityName: getRegionNames(consultee).join(' '),
      },
      archivesVOList: questions.map((question) =>
        toAnsweredQuestion(question, entry.answers.get(question.id) ?? '', origin),
      ),
    }
  },
})

/** Returns `undefined` if the entry is about a new consultee. Then the app sends no `id`. */
const getKnownConsultee = (call: Call) => (call.fields.id ? getConsultee(call) : undefined)

const findConsulteeByPhone = (call: Call, phone: string) =>
  getConsultees(call).find((consultee) => consultee.phone === phone)

/**
 * Whether the entry comes from the form for new consultees, which also sends personal data. The request contains an
 * `id` as well if the volunteer has entered the phone number of a known consultee, and wants to add the entry to that
 * consultee's archive.
 */
const isFromNewConsulteeForm = ({ fields }: Call) => 'name' in fields || 'phone' in fields

/** Finds the volunteer's draft about a consultee. If `consultee` is missing, finds the draft about a new consultee. */
function findDraft(call: Call, consultee: Consultee | undefined) {
  const { userId } = requireVolunteer(call)
  return getArchives(call.db).drafts.find(
    (draft) => draft.volunteerId === userId && draft.consulteeId === consultee?.id,
  )
}

function saveDraft(call: Call, answers: Answers) {
  const { fields } = call
  const knownConsultee = getKnownConsultee(call)
  if (!isFromNewConsulteeForm(call)) {
    storeDraft(call, knownConsultee, { answers })
    return { state: SAVE_RESULT.SAVED, id: knownConsultee?.id }
  }

  const person = { ...parsePerson(fields), phone: fields.phone ?? '' }
  const existingConsultee = knownConsultee ? undefined : findConsulteeByPhone(call, person.phone)
  if (existingConsultee) return { state: SAVE_RESULT.CONSULTEE_EXISTS, id: existingConsultee.id }
  storeDraft(call, undefined, { answers, person })
  return { state: SAVE_RESULT.SAVED, id: undefined }
}

function storeDraft(
  call: Call,
  consultee: Consultee | undefined,
  { answers, person }: Pick<Draft, 'answers' | 'person'>,
) {
  const { db, requireUser } = call
  const draft = findDraft(call, consultee)
  if (draft) {
    Object.assign(draft, { answers, person })
    return
  }
  const volunteerId = requireUser().userId
  getArchives(db).drafts.push({ id: db.createId(), volunteerId, consulteeId: consultee?.id, answers, person })
}

function submitEntry(call: Call, answers: Answers) {
  const { db, fields } = call
  const tables = getArchives(db)
  const knownConsultee = getKnownConsultee(call)
  const isIncomplete = questions.some(({ id, isRequired }) => isRequired && !answers.get(id))
  if (isIncomplete) rejectRequest('请完善必填信息')

  let consultee = knownConsultee
  if (!consultee) {
    const person = { ...parseCompletePerson(fields), phone: requireMobileNumber(fields.phone) }
    const existingConsultee = findConsulteeByPhone(call, person.phone)
    if (existingConsultee) return { state: SAVE_RESULT.CONSULTEE_EXISTS, id: existingConsultee.id }
    consultee = { ...person, id: db.createId(), volunteerId: call.requireUser().userId }
    tables.consultees.unshift(consultee)
  }

  tables.entries.unshift({ id: db.createId(), consulteeId: consultee.id, submittedAt: db.now(), answers })
  // The new entry replaces the draft with which the volunteer has started it.
  const submittedDraft = findDraft(call, isFromNewConsulteeForm(call) ? undefined : knownConsultee)
  tables.drafts = tables.drafts.filter((draft) => draft !== submittedDraft)
  return { state: SAVE_RESULT.SAVED, id: consultee.id }
}

function toAnsweredQuestion(
  { type, text, options = [] }: Question,
  answer: string,
  origin: string,
): Complete<AnsweredQuestion> {
  const question = { type, issuesTopic: text, issuesContent: undefined, fillInOptionList: undefined }
  const parts = answer.split(',').filter(Boolean)
  const getSelectedOptions = () => parts.map((index) => options[Number(index)])
  // The seed data contain paths on this server. The app sends complete URLs.
  const getFileUrls = () => parts.map((url) => (url.startsWith('/') ? origin + url : url))
  switch (type) {
    case ARCHIVE_QUESTION_TYPE.SINGLE:
      return { ...question, issuesContent: getSelectedOptions()[0] ?? '' }
    case ARCHIVE_QUESTION_TYPE.MULTIPLE:
      return { ...question, fillInOptionList: getSelectedOptions() }
    case ARCHIVE_QUESTION_TYPE.PICTURES:
      return { ...question, fillInOptionList: getFileUrls() }
    case ARCHIVE_QUESTION_TYPE.VIDEO:
      return { ...question, issuesContent: getFileUrls()[0] ?? '' }
    default:
      return { ...question, issuesContent: answer }
  }
}
