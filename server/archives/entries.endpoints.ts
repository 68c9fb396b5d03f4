/**
 * The endpoints for archive entries: the questionnaire for a new entry, its draft, and the submitted entries. A
 * volunteer writes an entry about each conversation with a consultee.
 */

import {
  ENTRY_STATE,
  ARCHIVE_QUESTION_TYPE,
  SAVE_RESULT,
  type AnsweredQuestion,
  type ArchiveAnswer,
} from '../../src/apis/records/archives'
import type { Database } from '../core/database'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { sendAsMilliseconds } from '../core/time'
import { formatDay, getToday } from '../database/plans/days'
import { getArchives, QUESTIONNAIRE, type Answers, type Consultee, type Draft, type Question } from './archives'
import { getConsultee, getConsultees, getEntriesAbout, getRequestedPage, requireMobileNumber } from './consultees'
import { getRegionNames, parseCompletePerson, parseList, parsePerson, requireVolunteer, toPersonRecord } from './person'

export default defineEndpoints({
  /** The submitted entries about a consultee. */
  getConsultArchivesList(call) {
    const entries = getEntriesAbout(call, getConsultee(call))
    return getRequestedPage(call, entries).map(({ id, submittedAt }) => ({
      id,
      submitTime: sendAsMilliseconds(submittedAt),
    }))
  },

  /** The questionnaire for a new entry, with the volunteer's draft. */
  fillInArchives(call) {
    requireVolunteer(call)
    const consultee = findRequestedConsultee(call)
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
    const { enable, fillInOptionList } = call.fields
    const answerList = parseList<ArchiveAnswer>(fillInOptionList)
    const answers = new Map(answerList.map(({ id, content }) => [id, String(content)]))
    return Number(enable) === ENTRY_STATE.DRAFT ? saveDraft(call, answers) : submitEntry(call, answers)
  },

  /** A submitted entry, with the questions and their answers. */
  getConsultContentInfo(call) {
    const { db, fields, origin } = call
    const entry = getArchives(db).entries.find(({ id }) => id === Number(fields.id)) ?? rejectRequest('档案不存在')
    // This also rejects the request if the entry is by another volunteer.
    const consultee = getConsultee(call, entry.consulteeId)
    return {
      archivesName: QUESTIONNAIRE.name,
      consultInfo: {
        consultName: consultee.name,
        consultPhone: consultee.phone,
        sex: consultee.sex,
        age: consultee.birthDate === undefined ? undefined : getAge(db, consultee.birthDate),
        cityName: getRegionNames(consultee).join(' '),
      },
      archivesVOList: QUESTIONNAIRE.questions.map((question) =>
        toAnsweredQuestion(question, entry.answers.get(question.id) ?? '', origin),
      ),
    }
  },
})

/** Returns the age in years, as of today in China. `birthDate` is midnight in UTC. */
function getAge(db: Database, birthDate: number): number {
  // Texts such as `2001-03-07`
  const today = formatDay(getToday(db))
  const birthday = new Date(birthDate).toISOString()
  const yearsApart = Number(today.slice(0, 4)) - Number(birthday.slice(0, 4))
  const isBeforeBirthday = today.slice(5, 10) < birthday.slice(5, 10)
  return isBeforeBirthday ? yearsApart - 1 : yearsApart
}

/** Returns the consultee whose `id` the app has sent. Without an `id`, the entry is about a new consultee. */
const findRequestedConsultee = (call: Call) => (call.fields.id ? getConsultee(call) : undefined)

const findConsulteeByPhone = (call: Call, phone: string) =>
  getConsultees(call).find((consultee) => consultee.phone === phone)

/**
 * Whether the entry comes from the form for new consultees, which also sends personal data. The request contains an
 * `id` as well if the volunteer has entered the phone number of a known consultee, and wants to add the entry to that
 * consultee's archive. The draft of this form is stored without a `consulteeId` in both cases.
 */
const isFromNewConsulteeForm = ({ fields }: Call) => 'name' in fields || 'phone' in fields

/** Finds the volunteer's draft about a consultee, or that of the form for new consultees if `consultee` is missing. */
function findDraft(call: Call, consultee: Consultee | undefined) {
  const { userId } = call.requireUser()
  return getArchives(call.db).drafts.find(
    (draft) => draft.volunteerId === userId && draft.consulteeId === consultee?.id,
  )
}

function saveDraft(call: Call, answers: Answers) {
  const { fields } = call
  const requestedConsultee = findRequestedConsultee(call)
  if (!isFromNewConsulteeForm(call)) {
    storeDraft(call, requestedConsultee, { answers })
    return { state: SAVE_RESULT.SAVED, id: requestedConsultee?.id }
  }

  const person = { ...parsePerson(fields), phone: fields.phone ?? '' }
  if (!requestedConsultee) {
    const phoneOwner = findConsulteeByPhone(call, person.phone)
    if (phoneOwner) return { state: SAVE_RESULT.CONSULTEE_EXISTS, id: phoneOwner.id }
  }
  storeDraft(call, undefined, { answers, person })
  return { state: SAVE_RESULT.SAVED, id: undefined }
}

/** Replaces the draft, or adds one if there is none yet. */
function storeDraft(
  call: Call,
  consultee: Consultee | undefined,
  { answers, person }: Pick<Draft, 'answers' | 'person'>,
) {
  const { db } = call
  const draft = findDraft(call, consultee)
  if (draft) {
    Object.assign(draft, { answers, person })
    return
  }
  const volunteerId = call.requireUser().userId
  getArchives(db).drafts.push({ id: db.createId(), volunteerId, consulteeId: consultee?.id, answers, person })
}

function submitEntry(call: Call, answers: Answers) {
  const { db, fields } = call
  const archives = getArchives(db)
  const requestedConsultee = findRequestedConsultee(call)
  const isIncomplete = QUESTIONNAIRE.questions.some(({ id, isRequired }) => isRequired && !answers.get(id))
  if (isIncomplete) rejectRequest('请完善必填信息')

  let consultee = requestedConsultee
  if (!consultee) {
    const person = { ...parseCompletePerson(fields), phone: requireMobileNumber(fields.phone) }
    const phoneOwner = findConsulteeByPhone(call, person.phone)
    if (phoneOwner) return { state: SAVE_RESULT.CONSULTEE_EXISTS, id: phoneOwner.id }
    consultee = { ...person, id: db.createId(), volunteerId: call.requireUser().userId }
    archives.consultees.unshift(consultee)
  }
  archives.entries.unshift({ id: db.createId(), consulteeId: consultee.id, submittedAt: db.now(), answers })

  // The entry is submitted, so its draft isn't needed anymore.
  const consulteeOfDraft = isFromNewConsulteeForm(call) ? undefined : requestedConsultee
  const submittedDraft = findDraft(call, consulteeOfDraft)
  archives.drafts = archives.drafts.filter((draft) => draft !== submittedDraft)
  return { state: SAVE_RESULT.SAVED, id: consultee.id }
}

/** Converts a question and its answer to what the app expects, which depends on the type of the question. */
function toAnsweredQuestion(
  { type, text, options = [] }: Question,
  answer: string,
  origin: string,
): Complete<AnsweredQuestion> {
  const unanswered = { type, issuesTopic: text, issuesContent: undefined, fillInOptionList: undefined }
  /** For questions with options or files, whose answers are lists with commas. */
  const listItems = answer.split(',').filter(Boolean)
  const getSelectedOptions = () => listItems.map((index) => options[Number(index)])
  // The files of the seed data are on this server, so their URLs are only paths. The app sends complete URLs.
  const getFileUrls = () => listItems.map((url) => (url.startsWith('/') ? origin + url : url))
  switch (type) {
    case ARCHIVE_QUESTION_TYPE.SINGLE:
      return { ...unanswered, issuesContent: getSelectedOptions()[0] ?? '' }
    case ARCHIVE_QUESTION_TYPE.MULTIPLE:
      return { ...unanswered, fillInOptionList: getSelectedOptions() }
    case ARCHIVE_QUESTION_TYPE.PICTURES:
      return { ...unanswered, fillInOptionList: getFileUrls() }
    case ARCHIVE_QUESTION_TYPE.VIDEO:
      return { ...unanswered, issuesContent: getFileUrls()[0] ?? '' }
    default:
      return { ...unanswered, issuesContent: answer }
  }
}
