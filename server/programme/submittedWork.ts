/**
 * What a student has submitted in the class programme, and who can view it: homework, questionnaires, and answers to
 * reframe exercises, in which parents look for another explanation of a conflict. Exams aren't included, since nobody
 * can view them again. Endpoints call each submission a record.
 */

import type { ZarvicRecordResponse, ZarvicRecordType } from '@/apis/records/programmeRecords'
import { escapeHtml } from '@/utils/html'
import type { Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { formatChinaTime } from '../core/time'
import { isHidden } from '../database/circle/posts'
import type { Student } from '../database/practice/activities'
import type { ContentItem } from '../database/programme/periods'
import { QUESTIONNAIRE, type Question } from '../database/programme/resources'
import type { QuestionnaireAnswer } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { isClassOfficer } from './access'
import { formatDate } from './timeFormats'

type WorkDetails = Pick<ZarvicRecordResponse, 'circlePostId' | 'body' | 'sharedWithClass' | 'answers'>

interface SubmittedWork {
  id: number
  type: ZarvicRecordType
  contentItem: ContentItem
  submittedAt: number
  canView(viewer: Student): boolean
  /** Each type has some of these fields. The others are `undefined`. */
  details: Complete<WorkDetails>
}

const NO_DETAILS = { circlePostId: undefined, body: undefined, sharedWithClass: undefined, answers: undefined }

/** Returns everything that the student has submitted, the latest first. */
export function getSubmittedWork(db: Database, student: Student): SubmittedWork[] {
  const submittedWork = [
    ...getSubmittedHomework(db, student),
    ...getReframeAnswers(db, student),
    ...getQuestionnaireAnswers(db, student),
  ]
  return submittedWork.sort((a, b) => b.submittedAt - a.submittedAt)
}

function getSubmittedHomework(db: Database, student: Student): SubmittedWork[] {
  const { submittedHomework } = getStudyRecords(db)
  const ownHomework = submittedHomework.filter((homework) => homework.student === student)
  return ownHomework.map(({ id, contentItem, submittedAt, post }) => ({
    id,
    type: getHomeworkType(contentItem),
    contentItem,
    submittedAt,
    // A hidden post can't be opened by anybody, not even by its author.
    canView: () => !isHidden(post),
    details: { ...NO_DETAILS, circlePostId: post.postId, body: toHtml(post.content) },
  }))
}

function getHomeworkType({ type }: ContentItem): ZarvicRecordType {
  const isMeetingOrReframeForm = type === 'LIVE_REMINDER' || type === 'REFRAME_TRAINING'
  if (isMeetingOrReframeForm) return type
  // All other homework is about a lesson.
  return 'COURSE'
}

function getReframeAnswers(db: Database, student: Student): SubmittedWork[] {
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

function getQuestionnaireAnswers(db: Database, student: Student): SubmittedWork[] {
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

/** Returns an answer as a readable text. `answer` is the index of the chosen option, a score or a text. */
function formatAnswer(question: Question, answer: unknown): string {
  const options = question.value
  if (options) return options[Number(answer)]
  return question.type === 'score' ? `${answer} 分` : String(answer)
}

/** Converts the text of homework to HTML, because the real server stores it as HTML. */
const toHtml = (text: string) => `<p>${escapeHtml(text).replace(/\r?\n/g, '<br/>')}</p>`

/** Returns the fields that lists show. `learningDate` is the day for which the content item is scheduled. */
export const toSummary = ({ type, contentItem, submittedAt }: SubmittedWork) => ({
  type,
  title: contentItem.title,
  submittedAt: formatChinaTime(submittedAt),
  learningDate: formatDate(contentItem.displayedOpenAt),
})
