import type { ZarvicRecordResponse, ZarvicRecordType } from '@/apis/records/programme'
import { escapeHtml } from '@/utils/html'
import type { Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { formatChinaTime } from '../core/time'
import { isHidden } from '../database/circle/posts'
import { findClass, type Student } from '../database/practice/activities'
import { ROLE_NAMES } from '../database/practice/roles'
import { getRecordType } from '../database/programme/homework'
import type { Content } from '../database/programme/periods'
import { QUESTIONNAIRE } from '../database/programme/resources'
import type { QuestionnaireAnswer } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { isCadre } from './access'

/** What a student has submitted in the class programme, as the class can see it. */

type RecordDetails = Pick<ZarvicRecordResponse, 'circlePostId' | 'body' | 'sharedWithClass' | 'answers'>

interface StudentRecord {
  id: number
  type: ZarvicRecordType
  content: Content
  submittedAt: number
  canView(viewer: Student): boolean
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

const getHomeworkRecords = (db: Database, student: Student) =>
  getStudyRecords(db)
    .homework.filter((homework) => homework.student === student)
    .map((homework): StudentRecord => {
      const { id, content, submittedAt, post } = homework
      return {
        id,
        type: getRecordType(homework),
        content,
        submittedAt,
        canView: () => !isHidden(post),
        details: { ...NO_DETAILS, circlePostId: post.postId, body: toHtml(post.content) },
      }
    })

const getReframeRecords = (db: Database, student: Student) =>
  getStudyRecords(db)
    .reframeAnswers.filter((reframeAnswer) => reframeAnswer.student === student)
    .map(({ id, content, submittedAt, isSharedWithClass, otherPossibilities, newExpression }): StudentRecord => ({
      id,
      type: 'REFRAME_ANSWER',
      content,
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

const getQuestionnaireRecords = (db: Database, student: Student) =>
  getStudyRecords(db)
    .questionnaireAnswers.filter((questionnaireAnswer) => questionnaireAnswer.student === student)
    .map((questionnaireAnswer): StudentRecord => {
      const { id, content, submittedAt } = questionnaireAnswer
      return {
        id,
        type: 'SURVEY',
        content,
        submittedAt,
        canView: (viewer) => viewer === student || isCadre(viewer),
        details: { ...NO_DETAILS, answers: describeAnswers(questionnaireAnswer) },
      }
    })

/** Returns each question with its answer as a readable text. */
function describeAnswers({ answers }: QuestionnaireAnswer) {
  return QUESTIONNAIRE.topics.map(({ title, type, value: options }, index) => {
    // The answer is the index of the chosen option, a list of such indexes, a score or a text.
    const topicAnswers = [answers[index] ?? ''].flat().filter((answer) => answer !== '')
    const texts = topicAnswers.map((answer) => {
      if (options) return options[Number(answer)]
      return type === 'score' ? `${answer} 分` : answer
    })
    return { id: index + 1, question: title, answer: texts.join('、') || '未作答' }
  })
}

/** The real server stores the text of homework as HTML. */
const toHtml = (text: string) => `<p>${escapeHtml(text).replace(/\r?\n/g, '<br/>')}</p>`

export const toRecordSummary = ({ type, content, submittedAt }: StudentRecord) => ({
  type,
  title: content.title,
  submittedAt: formatChinaTime(submittedAt),
  learningDate: formatChinaTime(content.openAt).slice(0, 10),
})

/** Returns the student's picture, role, class and group. */
export const describeStudent = (db: Database, student: Student) => ({
  avatarUrl: student.avatar,
  roleName: ROLE_NAMES[student.roleId],
  className: findClass(db, student)?.name,
  groupName: student.groupNo,
})
