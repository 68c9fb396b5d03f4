/**
 * What a student has submitted in the class programme, and who can view it: homework, reframe answers and
 * questionnaires. Exams aren't included, since nobody can view them again.
 */

import type { ZarvicRecordResponse, ZarvicRecordType } from '@/apis/records/programmeRecords'
import { escapeHtml } from '@/utils/html'
import type { Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { formatChinaTime } from '../core/time'
import { isHidden } from '../database/circle/posts'
import type { Student } from '../database/practice/activities'
import type { ContentItem } from '../database/programme/periods'
import { QUESTIONNAIRE } from '../database/programme/resources'
import type { QuestionnaireAnswer } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { isClassOfficer } from './access'
import { formatDate } from './timeFormats'

type RecordDetails = Pick<ZarvicRecordResponse, 'circlePostId' | 'body' | 'sharedWithClass' | 'answers'>

interface StudentRecord {
  id: number
  type: ZarvicRecordType
  contentItem: ContentItem
  submittedAt: number
  canView(viewer: Student): boolean
  /** Which details a record has depends on its type. The others are `undefined`. */
  details: Complete<RecordDetails>
}

const NO_DETAILS = { circlePostId: undefined, body: undefined, sharedWithClass: undefined, answers: undefined }

/** Returns all records of a student, the latest first. */
export function getStudentRecords(db: Database, student: Student): StudentRecord[] {
  const records = [
    ...getHomeworkRecords(db, student),
    ...getReframeRecords(db, student),
    ...getQuestionnaireRecords(db, student),
  ]
  return records.sort((a, b) => b.submittedAt - a.submittedAt)
}

function getHomeworkRecords(db: Database, student: Student): StudentRecord[] {
  const { submittedHomework } = getStudyRecords(db)
  const ownHomework = submittedHomework.filter((homework) => homework.student === student)
  return ownHomework.map(({ id, contentItem, submittedAt, post }) => ({
    id,
    type: getHomeworkRecordType(contentItem),
    contentItem,
    submittedAt,
    // A hidden post can't be opened by anybody, not even by its author.
    canView: () => !isHidden(post),
    details: { ...NO_DETAILS, circlePostId: post.postId, body: toHtml(post.content) },
  }))
}

/** Homework is written for lessons, meetings and the older reframe form. */
const getHomeworkRecordType = ({ type }: ContentItem): ZarvicRecordType =>
  type === 'LIVE_REMINDER' || type === 'REFRAME_TRAINING' ? type : 'COURSE'

function getReframeRecords(db: Database, student: Student): StudentRecord[] {
  const ownAnswers = getStudyRecords(db).reframeAnswers.filter((reframeAnswer) => reframeAnswer.student === student)
  return ownAnswers.map(({ id, contentItem, submittedAt, isSharedWithClass, otherPossibilities, newExpression }) => ({
    id,
    type: 'REFRAME_ANSWER',
    contentItem,
    submittedAt,
    canView: (viewer) => viewer === student || isSharedWithClass,
    details: {
      ...NO_DETAILS,
      sharedWithClass: isSharedWithClass,
      answers: [
        { id: 1, question: '有没有别的可能', answer: otherPossibilities },
        { id: 2, question: '能不能换句话说', answer: newExpression },
      ],
    },
  }))
}

function getQuestionnaireRecords(db: Database, student: Student): StudentRecord[] {
  const { questionnaireAnswers } = getStudyRecords(db)
  const ownAnswers = questionnaireAnswers.filter((questionnaireAnswer) => questionnaireAnswer.student === student)
  return ownAnswers.map((questionnaireAnswer) => ({
    id: questionnaireAnswer.id,
    type: 'SURVEY',
    contentItem: questionnaireAnswer.contentItem,
    submittedAt: questionnaireAnswer.submittedAt,
    canView: (viewer) => viewer === student || isClassOfficer(viewer),
    details: { ...NO_DETAILS, answers: describeAnswers(questionnaireAnswer) },
  }))
}

/** Returns each question with its answer as a readable text. */
function describeAnswers({ answers }: QuestionnaireAnswer) {
  return QUESTIONNAIRE.topics.map((question, index) => {
    const answer = answers[index] ?? ''
    // Questions with several choices have a list of answers.
    const answerParts: unknown[] = Array.isArray(answer) ? answer : [answer]
    const texts = answerParts.filter((part) => part !== '').map((part) => formatAnswer(question, part))
    return { id: index + 1, question: question.title, answer: texts.join('、') || '未作答' }
  })
}

/** The answer is the index of the chosen option, a score or a text. */
function formatAnswer({ type, value: options }: (typeof QUESTIONNAIRE.topics)[number], answer: unknown) {
  if (options) return options[Number(answer)]
  return type === 'score' ? `${answer} 分` : answer
}

/** The real server stores the text of homework as HTML. */
const toHtml = (text: string) => `<p>${escapeHtml(text).replace(/\r?\n/g, '<br/>')}</p>`

/** The fields that lists of records show. `learningDate` is the day for which the content item is scheduled. */
export const toRecordSummary = ({ type, contentItem, submittedAt }: StudentRecord) => ({
  type,
  title: contentItem.title,
  submittedAt: formatChinaTime(submittedAt),
  learningDate: formatDate(contentItem.displayedOpenAt),
})
