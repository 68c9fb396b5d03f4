/*
 * Each handler first turns the call into a student and, for surveys and trainings, a content item,
 * then reads or changes the shared study records. A survey and a profile can be stored once, while
 * a repeated training replaces the earlier texts. Storing a training or profile also completes its
 * content item; storing a survey doesn't, because the app reports that in a separate progress
 * call.
 */
import type { ProfileKey } from '@/apis/records/programme'
import { requireStudent, requireOpenContent, throwCode, type Enrolment } from './access'
import { studyRecords } from '../database/programme/books'
import { questionnaire, getScene } from '../database/programme/exercises'
import { toProfileResponse } from './records'
import { completeContent, findSubmission } from '../database/programme/study'
import { defineEndpoints, throwError, type Call } from '../core/endpoints'

/** What students fill in: questionnaires, reframe trainings and the enrolment profile. */

const ALREADY_ANSWERED = 350092

/**
 * The content item and the questionnaire id have to belong together. Fields arrive as text, so the
 * id is converted for the strict comparison: `'12'` matches resource 12, and a missing id becomes
 * `NaN`, which matches nothing.
 */
const requireSurvey = (call: Call, questionnaireId: string) =>
  requireOpenContent(
    call,
    call.fields.zarvicContentId,
    ({ type, resourceId }) => type === 'SURVEY' && resourceId === Number(questionnaireId),
  )
const requireTraining = (call: Call) =>
  requireOpenContent(call, call.fields.contentId, ({ resourceType }) => resourceType === 'REFRAME_SCENE')

/**
 * Only the syntax is checked here. Valid JSON such as `null` or `5` passes, so callers have to
 * check the shape themselves.
 */
function parseField(json: string): unknown {
  try {
    return JSON.parse(json)
  } catch {
    return throwCode('ZV_REQUEST_INVALID')
  }
}

const REQUIRED_FIELDS: ProfileKey[] = [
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
const OPTIONAL_FIELDS: ProfileKey[] = ['childName', 'childAge', 'childGrade']
const NUMERIC_FIELDS: ProfileKey[] = ['age', 'repeatCount', 'childAge']

/**
 * All checks come before the first write, so a rejected profile leaves nothing behind and the
 * student can send it again.
 */
function saveProfile({ db, fields }: Call, { period, student }: Enrolment) {
  const study = studyRecords(db)
  if (study.profiles.has(student.id)) throwCode('ZV_PROFILE_SUBMITTED')
  // Blank text counts as missing: a blank optional field is dropped, and a blank required one
  // makes the profile incomplete.
  const filledFields = [...REQUIRED_FIELDS, ...OPTIONAL_FIELDS].filter((key) => fields[key]?.trim())
  // Digits only, so `35` passes, but `3.5` and `-1` don't.
  const areNumbersValid = filledFields.every((key) => !NUMERIC_FIELDS.includes(key) || /^\d+$/.test(fields[key]))
  const isComplete = REQUIRED_FIELDS.every((key) => filledFields.includes(key))
  if (!areNumbersValid || !isComplete) throwCode('ZV_PROFILE_INVALID')

  const values = filledFields.map((key) => {
    const text = fields[key].trim()
    return [key, NUMERIC_FIELDS.includes(key) ? Number(text) : text]
  })
  study.profiles.set(student.id, { fields: Object.fromEntries(values), time: db.now() })
  // A period without an intake questionnaire still stores the profile; there is just nothing to
  // complete.
  const content = period.contents.find(({ type }) => type === 'INTAKE_QUESTIONNAIRE')
  if (content) completeContent(study, { student, content }, db.now())
}

export default defineEndpoints({
  getQuestionnaireCheck: (call) => {
    requireSurvey(call, call.fields.id)
    const { title, description, topics } = questionnaire
    return { title, description, questionnaireTopicPojoList: topics }
  },
  getQuestionnaireAnswer: (call) => {
    const survey = findSubmission(studyRecords(call.db).surveys, requireSurvey(call, call.fields.questionnaireId))
    return { content: survey && JSON.stringify(survey.answers) }
  },
  saveQuestionnaireAnswer: (call) => {
    const { db, fields } = call
    const { student, content } = requireSurvey(call, fields.questionnaireId)
    const study = studyRecords(db)
    if (findSubmission(study.surveys, { student, content })) throwError(ALREADY_ANSWERED, '问卷已提交，请勿重复提交')
    const answers = parseField(fields.content)
    if (!Array.isArray(answers)) return throwCode('ZV_REQUEST_INVALID')
    // Answers belong to topics by position. A missing or `null` answer counts as blank, but the
    // number 0 becomes `'0'` and is accepted.
    const isIncomplete = questionnaire.topics.some(({ required }, i) => required && !String(answers[i] ?? '').trim())
    if (isIncomplete) throwError(1, '请完成必答题')
    study.surveys.push({ id: study.id(), student, content, time: db.now(), answers })
  },

  getZarvicTraining: (call) => {
    const training = requireTraining(call)
    const reframe = findSubmission(studyRecords(call.db).reframes, training)
    // The array limits the JSON to these two keys, so the student, the content item and the other
    // properties of the record aren't sent.
    const answersJson = reframe && JSON.stringify(reframe, ['otherPossibilities', 'newExpression'])
    return { ...getScene(training.content.resourceId), contentId: training.content.id, answersJson }
  },
  submitZarvicTraining: (call) => {
    const { student, content } = requireTraining(call)
    // `Object` turns `null` into an empty object, so the texts below are rejected as missing
    // instead of causing a `TypeError`.
    const sentAnswers = Object(parseField(call.fields.answersJson))
    const requireText = (text: unknown) => (typeof text === 'string' && text.trim()) || throwCode('ZV_REQUEST_INVALID')
    const time = call.db.now()
    const answers = {
      otherPossibilities: requireText(sentAnswers.otherPossibilities),
      newExpression: requireText(sentAnswers.newExpression),
      time,
    }
    const study = studyRecords(call.db)
    const earlierReframe = findSubmission(study.reframes, { student, content })
    // Overwrites only the two texts and the time, so the record keeps its id and its `shared`
    // value.
    if (earlierReframe) Object.assign(earlierReframe, answers)
    else study.reframes.push({ id: study.id(), student, content, shared: false, ...answers })
    completeContent(study, { student, content }, time)
  },

  getZarvicProfile: (call) => {
    const { period, student } = requireStudent(call)
    return toProfileResponse(call.db, period, student)
  },
  saveZarvicProfile: (call) => {
    const enrolment = requireStudent(call)
    saveProfile(call, enrolment)
    return toProfileResponse(call.db, enrolment.period, enrolment.student)
  },
})
