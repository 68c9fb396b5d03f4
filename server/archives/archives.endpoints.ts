import {
  CONSULTEE_EXISTS,
  ENTRY_STATE,
  QUESTION,
  type AnsweredQuestion,
  type ArchiveAnswer,
} from '../../src/apis/records/archives'
import { family, pageOf, refuse, type Call, type Said } from '../core/family'
import { sumOf } from '../core/rows'
import { DAY, inMs } from '../core/time'
import { ARCHIVE, archives, QUESTIONS, type Answers, type Consultee } from './archives'
import { listIn, matches, personIn, recordOf, regionNames, volunteer, wholePersonIn } from './person'

const SAVED = 1
const YEAR = 365.25 * DAY

function ownConsultees(call: Call): Consultee[] {
  const { userId } = volunteer(call)
  return archives(call.world).consultees.filter(({ volunteerId }) => volunteerId === userId)
}
const ownConsultee = (call: Call, id: unknown = call.fields.id) =>
  ownConsultees(call).find((one) => one.id === Number(id)) ?? refuse(1, '咨询者不存在')
const namedConsultee = (call: Call) => (call.fields.id ? ownConsultee(call) : undefined)
const found = (call: Call) => ownConsultees(call).filter(({ name, phone }) => matches(call.fields.content, name, phone))
const askedPage = <T>({ fields }: Call, rows: T[]) => pageOf(rows, fields.currentPage, fields.pageSize)
const entriesOf = ({ world }: Call, { id }: Consultee) =>
  archives(world).entries.filter((one) => one.consulteeId === id)
const rowOf = (call: Call, one: Consultee) => ({
  id: one.id,
  name: one.name,
  phone: one.phone,
  consultantPhone: one.phone,
  archivesNumber: entriesOf(call, one).length,
  address: [...new Set(regionNames(one))].join('') + one.detailedAddress,
})
const mobile = (phone = '') => (/^1\d{10}$/.test(phone) ? phone : refuse(1, '联系方式有误'))

function ownDraft(call: Call, consultee?: Consultee) {
  const { userId } = volunteer(call)
  return archives(call.world).drafts.find((one) => one.volunteerId === userId && one.consulteeId === consultee?.id)
}

function keepDraft(call: Call, answers: Answers) {
  const { world, fields } = call
  const named = namedConsultee(call)
  const person = 'name' in fields || 'phone' in fields ? { ...personIn(fields), phone: fields.phone ?? '' } : undefined
  const twin = !named && ownConsultees(call).find(({ phone }) => phone === person?.phone)
  if (twin) return { state: CONSULTEE_EXISTS, id: twin.id }
  const consultee = person ? undefined : named
  const known = ownDraft(call, consultee)
  if (known) Object.assign(known, { person, answers })
  else
    archives(world).drafts.push({
      id: world.id(),
      volunteerId: call.me().userId,
      consulteeId: consultee?.id,
      person,
      answers,
    })
  return { state: SAVED, id: consultee?.id }
}

function submit(call: Call, answers: Answers) {
  const { world, fields } = call
  const all = archives(world)
  let consultee = namedConsultee(call)
  // An entry that brings its consultee along began as a new archive, also when it is sent again with an id.
  const draft = ownDraft(call, 'name' in fields ? undefined : consultee)
  if (QUESTIONS.some(({ id, isFillIn }) => isFillIn && !answers.get(id))) refuse(1, '请完善必填信息')
  if (!consultee) {
    const person = { ...wholePersonIn(fields), phone: mobile(fields.phone) }
    const twin = ownConsultees(call).find(({ phone }) => phone === person.phone)
    if (twin) return { state: CONSULTEE_EXISTS, id: twin.id }
    consultee = { ...person, id: world.id(), volunteerId: call.me().userId }
    all.consultees.unshift(consultee)
  }
  all.entries.unshift({ id: world.id(), consulteeId: consultee.id, submitTime: world.now(), answers })
  all.drafts = all.drafts.filter((one) => one !== draft)
  return { state: SAVED, id: consultee.id }
}

function answered(
  { type, issuesTopic, issuesContent: options = [] }: (typeof QUESTIONS)[number],
  content: string,
  origin: string,
): Said<AnsweredQuestion> {
  const answer = { type, issuesTopic, issuesContent: undefined, fillInOptionList: undefined }
  if (type === QUESTION.TEXT) return { ...answer, issuesContent: content }
  const isChoice = type === QUESTION.SINGLE || type === QUESTION.MULTIPLE
  const shown = content
    .split(',')
    .filter(Boolean)
    .map((part) => (isChoice ? options[Number(part)] : part.startsWith('/') ? origin + part : part))
  const several = type === QUESTION.MULTIPLE || type === QUESTION.PICTURES
  return { ...answer, ...(several ? { fillInOptionList: shown } : { issuesContent: shown[0] ?? '' }) }
}

export default family({
  getArchivesList(call) {
    const rows = found(call).map((one) => rowOf(call, one))
    return {
      archivesNumber: sumOf(rows, ({ archivesNumber }) => archivesNumber),
      consultUserInfoList: askedPage(call, rows),
    }
  },

  getConsultPersonnelList(call) {
    const people = found(call)
    return {
      consultNumber: people.length,
      consultPersonnelInfoList: askedPage(call, people).map((one) => rowOf(call, one)),
    }
  },

  getConsultArchivesList: (call) =>
    askedPage(call, entriesOf(call, ownConsultee(call))).map(({ id, submitTime }) => ({
      id,
      submitTime: inMs(submitTime),
    })),

  getConsultContent(call) {
    const consultee = ownConsultee(call)
    return { id: consultee.id, consultantPhone: consultee.phone, ...recordOf(consultee) }
  },

  addOrUpdateAddOrUpdateConsult(call) {
    const consultee = ownConsultee(call)
    const phone = mobile(call.fields.consultantPhone)
    if (ownConsultees(call).some((one) => one !== consultee && one.phone === phone)) refuse(1, '该联系方式已有档案')
    Object.assign(consultee, wholePersonIn(call.fields), { phone })
  },

  fillInArchives(call) {
    const consultee = namedConsultee(call)
    const draft = ownDraft(call, consultee)
    const person = consultee ?? draft?.person
    return {
      consultInfo: person && {
        ...recordOf(person),
        consultId: consultee?.id,
        consultName: person.name,
        consultPhone: person.phone,
      },
      archivesId: ARCHIVE.id,
      archivesContentId: draft?.id ?? 0,
      archivesVOList: QUESTIONS.map((one) => ({ ...one, fillInOptionList: draft?.answers.get(one.id) ?? '' })),
    }
  },

  archivesAddOrUpdate(call) {
    const { enable, fillInOptionList } = call.fields
    const answers = new Map(listIn<ArchiveAnswer>(fillInOptionList).map(({ id, content }) => [id, String(content)]))
    return Number(enable) === ENTRY_STATE.DRAFT ? keepDraft(call, answers) : submit(call, answers)
  },

  getConsultContentInfo(call) {
    const { world, fields, origin } = call
    const entry = archives(world).entries.find(({ id }) => id === Number(fields.id)) ?? refuse(1, '档案不存在')
    const consultee = ownConsultee(call, entry.consulteeId)
    return {
      archivesName: ARCHIVE.name,
      consultInfo: {
        consultName: consultee.name,
        consultPhone: consultee.phone,
        sex: consultee.sex,
        age: Math.floor((world.now() - (consultee.birthDate ?? world.now())) / YEAR),
        cityName: regionNames(consultee).join(' '),
      },
      archivesVOList: QUESTIONS.map((one) => answered(one, entry.answers.get(one.id) ?? '', origin)),
    }
  },
})
