import {
  CONSULTEE_EXISTS,
  ENTRY_STATE,
  QUESTION_TYPE,
  type AnsweredQuestion,
  type ArchiveAnswer,
} from '../../src/apis/records/archives'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { DAY, inMilliseconds } from '../core/time'
import { ARCHIVE, archives, QUESTIONS, type Answers, type Consultee } from './archives'
import {
  getRegionNames,
  matchesQuery,
  parseCompletePerson,
  parseList,
  parsePerson,
  requireVolunteer,
  toPersonRecord,
} from './person'

/** The archives that a volunteer keeps about their consultees. */

/** The `state` of a response if everything was saved. */
const SAVED = 1
const YEAR = 365.25 * DAY

export default defineEndpoints({
  getArchivesList(call) {
    const rows = searchConsultees(call).map((consultee) => toConsulteeRow(call, consultee))
    return {
      archivesNumber: sumBy(rows, ({ archivesNumber }) => archivesNumber),
      consultUserInfoList: getRequestedPage(call, rows),
    }
  },

  getConsultPersonnelList(call) {
    const consultees = searchConsultees(call)
    return {
      consultNumber: consultees.length,
      consultPersonnelInfoList: getRequestedPage(call, consultees).map((consultee) => toConsulteeRow(call, consultee)),
    }
  },

  getConsultArchivesList: (call) =>
    getRequestedPage(call, getEntriesAbout(call, findConsultee(call))).map(({ id, submitTime }) => ({
      id,
      submitTime: inMilliseconds(submitTime),
    })),

  getConsultContent(call) {
    const consultee = findConsultee(call)
    return { id: consultee.id, consultantPhone: consultee.phone, ...toPersonRecord(consultee) }
  },

  addOrUpdateAddOrUpdateConsult(call) {
    const consultee = findConsultee(call)
    const phone = parseMobile(call.fields.consultantPhone)
    const isPhoneTaken = getConsultees(call).some((other) => other !== consultee && other.phone === phone)
    if (isPhoneTaken) rejectRequest('该联系方式已有档案')
    Object.assign(consultee, parseCompletePerson(call.fields), { phone })
  },

  fillInArchives(call) {
    const consultee = findOptionalConsultee(call)
    const draft = findDraft(call, consultee)
    const person = consultee ?? draft?.person
    return {
      consultInfo: person && {
        ...toPersonRecord(person),
        consultId: consultee?.id,
        consultName: person.name,
        consultPhone: person.phone,
      },
      archivesId: ARCHIVE.id,
      archivesContentId: draft?.id ?? 0,
      archivesVOList: QUESTIONS.map((question) => ({
        ...question,
        fillInOptionList: draft?.answers.get(question.id) ?? '',
      })),
    }
  },

  archivesAddOrUpdate(call) {
    const { enable, fillInOptionList } = call.fields
    const answerList = parseList<ArchiveAnswer>(fillInOptionList)
    const answers = new Map(answerList.map(({ id, content }) => [id, String(content)]))
    return Number(enable) === ENTRY_STATE.DRAFT ? saveDraft(call, answers) : submitEntry(call, answers)
  },

  getConsultContentInfo(call) {
    const { db, fields, origin } = call
    const entry = archives(db).entries.find(({ id }) => id === Number(fields.id)) ?? rejectRequest('档案不存在')
    const consultee = findConsultee(call, entry.consulteeId)
    return {
      archivesName: ARCHIVE.name,
      consultInfo: {
        consultName: consultee.name,
        consultPhone: consultee.phone,
        sex: consultee.sex,
        age: Math.floor((db.now() - (consultee.birthDate ?? db.now())) / YEAR),
        cityName: getRegionNames(consultee).join(' '),
      },
      archivesVOList: QUESTIONS.map((question) =>
        toAnsweredQuestion(question, entry.answers.get(question.id) ?? '', origin),
      ),
    }
  },
})

/** The consultees of the volunteer who calls. */
function getConsultees(call: Call): Consultee[] {
  const { userId } = requireVolunteer(call)
  return archives(call.db).consultees.filter(({ volunteerId }) => volunteerId === userId)
}

const searchConsultees = (call: Call) =>
  getConsultees(call).filter(({ name, phone }) => matchesQuery(call.fields.content, name, phone))

const findConsultee = (call: Call, id: unknown = call.fields.id) =>
  getConsultees(call).find((consultee) => consultee.id === Number(id)) ?? rejectRequest('咨询者不存在')

/** Calls about a new consultee have no `id`. */
const findOptionalConsultee = (call: Call) => (call.fields.id ? findConsultee(call) : undefined)

const getEntriesAbout = ({ db }: Call, { id }: Consultee) =>
  archives(db).entries.filter((entry) => entry.consulteeId === id)

const getRequestedPage = <T>({ fields }: Call, rows: T[]) => paginate(rows, fields.currentPage, fields.pageSize)

const toConsulteeRow = (call: Call, consultee: Consultee) => ({
  id: consultee.id,
  name: consultee.name,
  phone: consultee.phone,
  consultantPhone: consultee.phone,
  archivesNumber: getEntriesAbout(call, consultee).length,
  address: [...new Set(getRegionNames(consultee))].join('') + consultee.detailedAddress,
})

const parseMobile = (phone = '') => (/^1\d{10}$/.test(phone) ? phone : rejectRequest('联系方式有误'))

/** The volunteer's draft about a consultee, or that about a new one. */
function findDraft(call: Call, consultee?: Consultee) {
  const { userId } = requireVolunteer(call)
  return archives(call.db).drafts.find((draft) => draft.volunteerId === userId && draft.consulteeId === consultee?.id)
}

function saveDraft(call: Call, answers: Answers) {
  const { db, fields } = call
  const knownConsultee = findOptionalConsultee(call)
  const hasPerson = 'name' in fields || 'phone' in fields
  const person = hasPerson ? { ...parsePerson(fields), phone: fields.phone ?? '' } : undefined
  const existingConsultee = !knownConsultee && getConsultees(call).find(({ phone }) => phone === person?.phone)
  if (existingConsultee) return { state: CONSULTEE_EXISTS, id: existingConsultee.id }

  const consultee = person ? undefined : knownConsultee
  const draft = findDraft(call, consultee)
  if (draft) {
    Object.assign(draft, { person, answers })
  } else {
    archives(db).drafts.push({
      id: db.createId(),
      volunteerId: call.requireUser().userId,
      consulteeId: consultee?.id,
      person,
      answers,
    })
  }
  return { state: SAVED, id: consultee?.id }
}

function submitEntry(call: Call, answers: Answers) {
  const { db, fields } = call
  const tables = archives(db)
  let consultee = findOptionalConsultee(call)
  // A call with personal data comes from the form for a new consultee, even if it has the id of a known one.
  const isFromNewArchive = 'name' in fields
  const draft = findDraft(call, isFromNewArchive ? undefined : consultee)
  if (QUESTIONS.some(({ id, isFillIn }) => isFillIn && !answers.get(id))) rejectRequest('请完善必填信息')
  if (!consultee) {
    const person = { ...parseCompletePerson(fields), phone: parseMobile(fields.phone) }
    const existingConsultee = getConsultees(call).find(({ phone }) => phone === person.phone)
    if (existingConsultee) return { state: CONSULTEE_EXISTS, id: existingConsultee.id }
    consultee = { ...person, id: db.createId(), volunteerId: call.requireUser().userId }
    tables.consultees.unshift(consultee)
  }
  tables.entries.unshift({ id: db.createId(), consulteeId: consultee.id, submitTime: db.now(), answers })
  tables.drafts = tables.drafts.filter((other) => other !== draft)
  return { state: SAVED, id: consultee.id }
}

function toAnsweredQuestion(
  { type, issuesTopic, issuesContent: options = [] }: (typeof QUESTIONS)[number],
  content: string,
  origin: string,
): Complete<AnsweredQuestion> {
  const question = { type, issuesTopic, issuesContent: undefined, fillInOptionList: undefined }
  if (type === QUESTION_TYPE.TEXT) return { ...question, issuesContent: content }

  const isChoice = type === QUESTION_TYPE.SINGLE || type === QUESTION_TYPE.MULTIPLE
  const toText = (part: string) => (isChoice ? options[Number(part)] : toFileUrl(part, origin))
  const texts = content.split(',').filter(Boolean).map(toText)
  const isList = type === QUESTION_TYPE.MULTIPLE || type === QUESTION_TYPE.PICTURES
  return { ...question, ...(isList ? { fillInOptionList: texts } : { issuesContent: texts[0] ?? '' }) }
}

/** The seeds contain paths on this server, and the app sends complete URLs. */
const toFileUrl = (path: string, origin: string) => (path.startsWith('/') ? origin + path : path)
