import type { Database } from '../../core/database'
import { DAY, HOUR, MINUTE, startOfDay } from '../../core/time'
import { getUsers } from '../../core/users'
import { addComment, addReply } from '../circle/posts'
import { getStudents, type Student } from '../practice/activities'
import { ROLE } from '../practice/roles'
import { addCoachComment, giveFish, submitHomework } from './homework'
import { awardDailyChampion, awardPoints, getPoints } from './ledger'
import { getStudyPeriods, type Content, type Period } from './periods'
import { REFRAME_SCENES } from './resources'
import {
  COACH_COMMENT,
  createClassmateComment,
  createHomeworkDraft,
  createHomeworkText,
  createProfileFields,
  createReframeText,
  REPLY,
} from './seedTexts'
import { completeContent, getStudyKey, startContent, StudyRecords, type Homework, type StudentContent } from './study'

/**
 * The initial study records: what the students of all periods have done so far. The records differ by a number called
 * `variant`, which is calculated from the positions of the student and of the content item.
 */

const REQUIRED_POINTS = 120
/**
 * On the last day of a period, the first student lacks this many points for the license. Passing the exam gives more.
 */
const MISSING_POINTS = 6

export function createSeedRecords(db: Database): StudyRecords {
  const study = new StudyRecords()
  for (const period of getStudyPeriods(db)) {
    seedPeriod(db, study, period)
    const lastDay = period.activity.startsAt + (period.activity.days - 1) * DAY
    const isLastDay = startOfDay(db.now()) === lastDay
    const [firstStudent] = getStudents(db, period.activity.id)
    const requiredPoints =
      isLastDay && firstStudent ? getPoints(study.ledger, firstStudent) + MISSING_POINTS : REQUIRED_POINTS
    study.requiredPoints.set(period.activity.id, requiredPoints)
  }
  study.ledger.sort((a, b) => a.earnedAt - b.earnedAt)
  study.ledger.forEach((entry, index) => {
    entry.id = index + 1
  })
  return study
}

/** The index of a user who hasn't studied anything yet. */
const NEWCOMER_INDEX = 2
/** The content items that the first student hasn't completed: their positions in the period, from 1, by period. */
const UNFINISHED_CONTENTS: Record<number, number[]> = { 401: [11, 12, 13], 402: [1] }

interface SeedContext {
  db: Database
  study: StudyRecords
  /** The students who are in a class. The first one is the first user of the app. */
  students: Student[]
}

function seedPeriod(db: Database, study: StudyRecords, { activity, days, contents }: Period) {
  const students = getStudents(db, activity.id).filter(({ classId }) => classId)
  const context = { db, study, students }
  const today = startOfDay(db.now())
  const newcomerId = getUsers(db).all[NEWCOMER_INDEX].userId

  /**
   * Whether a student has completed a content item. Students have completed most content items of earlier days, but
   * only a few of today's. Nobody has taken today's exam yet.
   */
  function isCompleted(content: Content, contentIndex: number, studentIndex: number): boolean {
    if (startOfDay(content.openAt) === today) {
      const canBeDoneEarly = content.type !== 'FINAL_EXAM' && content.type !== 'LIVE_REMINDER'
      return canBeDoneEarly && studentIndex % 3 === 1
    }
    if (studentIndex === 0) return !UNFINISHED_CONTENTS[activity.id]?.includes(contentIndex + 1)
    return (studentIndex * 3 + contentIndex) % 10 !== 0
  }

  contents.forEach((content, contentIndex) => {
    const openingDay = startOfDay(content.openAt)
    if (openingDay > today) return
    students.forEach((student, studentIndex) => {
      if (student.roleId === ROLE.COACH || student.userId === newcomerId) return
      const studentContent = { student, content }
      const variant = studentIndex * 7 + contentIndex * 3 + 9
      if (isCompleted(content, contentIndex, studentIndex)) {
        const evening = openingDay + 21 * HOUR + studentIndex * 2 * MINUTE
        const latestTime = db.now() - (students.length - studentIndex) * MINUTE
        seedCompletedContent(context, studentContent, variant, Math.min(evening, latestTime))
      } else if (studentIndex === 0 && openingDay < today && content.hasHomework) {
        // The first student has a draft of each homework that is missing.
        startContent(study, studentContent)
        const draft = { homeworkDraft: createHomeworkDraft(variant), sensitiveWord: [] }
        study.homeworkDrafts.set(getStudyKey(studentContent), draft)
      }
    })
  })

  const pastDays = days.filter(({ startsAt }) => startsAt < today)
  for (const classId of new Set(students.map((student) => student.classId))) {
    const classmates = students.filter((student) => student.classId === classId && student.roleId !== ROLE.COACH)
    for (const day of pastDays) awardDailyChampion(study.ledger, classmates, day)
  }
}

function seedCompletedContent(
  context: SeedContext,
  studentContent: StudentContent,
  variant: number,
  submittedAt: number,
) {
  const { db, study } = context
  const { student, content } = studentContent
  const { type, resourceType, resourceId } = content
  const createSubmission = () => ({ id: study.createId(), student, content, submittedAt })
  // The feeds of the learning circle don't show seeded homework. The pages of lessons show only the homework of
  // students who are users of the app.
  const isAppUser = getUsers(db).all.some(({ userId }) => userId === student.userId)
  const postFields = {
    writtenAt: submittedAt,
    isUnlisted: true,
    anonymousLikeCount: variant % 9,
    ...(!isAppUser && { topic: undefined }),
  }

  if (type !== 'LIVE_REMINDER') completeContent(study, studentContent, submittedAt)
  if (content.hasHomework) {
    const homework = submitHomework(db, study, studentContent, { ...postFields, content: createHomeworkText(variant) })
    seedDiscussion(context, homework, variant)
  }
  if (resourceType === 'REFRAME_TRAINING') {
    submitHomework(db, study, studentContent, { ...postFields, content: createReframeText(variant) })
  }
  if (type === 'INTAKE_QUESTIONNAIRE') {
    study.profiles.set(student.id, { fields: createProfileFields(student.name, variant), submittedAt })
  }
  if (type === 'FINAL_EXAM') {
    const correctCount = 16 + (variant % 5)
    study.examAttempts.push({ ...createSubmission(), submissionId: '', score: correctCount * 5, correctCount })
  }
  if (type === 'SURVEY') {
    const answers = [String(variant % 3), ['0', '3'], 6 + (variant % 5), '']
    study.questionnaireAnswers.push({ ...createSubmission(), answers })
  }
  if (resourceType === 'REFRAME_SCENE') {
    const { possibilityReference, expressionReference } = REFRAME_SCENES[resourceId]
    study.reframeAnswers.push({
      ...createSubmission(),
      otherPossibilities: possibilityReference,
      newExpression: expressionReference,
      isSharedWithClass: variant % 3 === 0,
    })
  }
}

/** Adds what others have done with a student's homework. */
function seedDiscussion({ db, study, students }: SeedContext, homework: Homework, variant: number) {
  const { post, student, content, submittedAt } = homework
  const hasClassmateComment = variant % 2 === 0
  const hasReplyAndCoachComment = variant % 4 === 0
  const isFeatured = variant % 5 === 0
  const minutesLater = (minutes: number) => Math.min(db.now(), submittedAt + minutes * MINUTE)

  if (hasClassmateComment) {
    const classmates = students.filter((other) => other !== student && other.roleId !== ROLE.COACH)
    const classmate = classmates[variant % classmates.length]
    const comment = addComment(db, post, {
      userId: classmate.userId,
      content: createClassmateComment(variant / 2),
      writtenAt: minutesLater(20),
    })
    if (hasReplyAndCoachComment) {
      addReply(db, comment, { userId: student.userId, content: REPLY, writtenAt: minutesLater(35) })
    }
    giveFish(study, homework, classmate, 1 + (variant % 3), minutesLater(21))
  }
  if (hasReplyAndCoachComment) {
    const coach = students.find(({ roleId }) => roleId === ROLE.COACH)!
    addCoachComment(db, study, homework, coach, COACH_COMMENT, minutesLater(50))
  }
  if (isFeatured) {
    post.isFeatured = true
    awardPoints(study.ledger, student, {
      type: 'featured',
      sourceId: homework.id,
      description: content.title,
      earnedAt: minutesLater(60),
    })
  }
}
