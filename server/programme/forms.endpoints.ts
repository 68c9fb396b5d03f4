import type { ProfileKey } from '@/apis/records/programme'
import { attend, attendContent, deny, type Attendance } from './access'
import { books } from '../world/programme/books'
import { questionnaire, sceneOf } from '../world/programme/exercises'
import { profileRow } from './records'
import { complete, handedAt } from '../world/programme/study'
import { family, refuse, type Call } from '../core/family'

/** What students fill in: questionnaires, reframe scenes and the enrolment profile. */

const ALREADY_ANSWERED = 350092

const surveyOf = (call: Call, id: string) =>
  attendContent(
    call,
    call.fields.zarvicContentId,
    ({ type, resourceId }) => type === 'SURVEY' && resourceId === Number(id),
  )
const trainingOf = (call: Call) =>
  attendContent(call, call.fields.contentId, ({ resourceType }) => resourceType === 'REFRAME_SCENE')

function parsed(json: string): unknown {
  try {
    return JSON.parse(json)
  } catch {
    return deny('ZV_REQUEST_INVALID')
  }
}

const REQUIRED: ProfileKey[] = [
  'name',
  'teacher',
  'occupation',
  'age',
  'family',
  'firstSession',
  'repeatCount',
  'problem',
  'expectation',
]
const OPTIONAL: ProfileKey[] = ['childName', 'childAge', 'childGrade']
const NUMBERS: ProfileKey[] = ['age', 'repeatCount', 'childAge']

function saveProfile({ world, fields }: Call, { period, student }: Attendance) {
  const study = books(world)
  if (study.profiles.has(student.id)) deny('ZV_PROFILE_SUBMITTED')
  const given = [...REQUIRED, ...OPTIONAL].filter((key) => fields[key]?.trim())
  const counted = given.every((key) => !NUMBERS.includes(key) || /^\d+$/.test(fields[key]))
  if (!counted || !REQUIRED.every((key) => given.includes(key))) deny('ZV_PROFILE_INVALID')
  const values = given.map((key) => [key, NUMBERS.includes(key) ? Number(fields[key]) : fields[key].trim()])
  study.profiles.set(student.id, { fields: Object.fromEntries(values), time: world.now() })
  const content = period.contents.find(({ type }) => type === 'INTAKE_QUESTIONNAIRE')
  if (content) complete(study, { student, content }, world.now())
}

export default family({
  getQuestionnaireCheck: (call) => {
    surveyOf(call, call.fields.id)
    const { title, description, topics } = questionnaire
    return { title, description, questionnaireTopicPojoList: topics }
  },
  getQuestionnaireAnswer: (call) => {
    const saved = handedAt(books(call.world).surveys, surveyOf(call, call.fields.questionnaireId))
    return { content: saved && JSON.stringify(saved.answers) }
  },
  saveQuestionnaireAnswer: (call) => {
    const { world, fields } = call
    const { student, content } = surveyOf(call, fields.questionnaireId)
    const study = books(world)
    if (handedAt(study.surveys, { student, content })) refuse(ALREADY_ANSWERED, '问卷已提交，请勿重复提交')
    const answers = parsed(fields.content)
    if (!Array.isArray(answers)) return deny('ZV_REQUEST_INVALID')
    if (questionnaire.topics.some(({ required }, i) => required && !String(answers[i] ?? '').trim()))
      refuse(1, '请完成必答题')
    study.surveys.push({ id: study.id(), student, content, time: world.now(), answers })
  },

  getZarvicTraining: (call) => {
    const step = trainingOf(call)
    const saved = handedAt(books(call.world).reframes, step)
    const answersJson = saved && JSON.stringify(saved, ['otherPossibilities', 'newExpression'])
    return { ...sceneOf(step.content.resourceId), contentId: step.content.id, answersJson }
  },
  submitZarvicTraining: (call) => {
    const { student, content } = trainingOf(call)
    const sent = Object(parsed(call.fields.answersJson))
    const answer = (text: unknown) => (typeof text === 'string' && text.trim()) || deny('ZV_REQUEST_INVALID')
    const time = call.world.now()
    const answers = {
      otherPossibilities: answer(sent.otherPossibilities),
      newExpression: answer(sent.newExpression),
      time,
    }
    const study = books(call.world)
    const saved = handedAt(study.reframes, { student, content })
    if (saved) Object.assign(saved, answers)
    else study.reframes.push({ id: study.id(), student, content, shared: false, ...answers })
    complete(study, { student, content }, time)
  },

  getZarvicProfile: (call) => {
    const { period, student } = attend(call)
    return profileRow(call.world, period, student)
  },
  saveZarvicProfile: (call) => {
    const attendance = attend(call)
    saveProfile(call, attendance)
    return profileRow(call.world, attendance.period, attendance.student)
  },
})
