/**
 * The initial study records: what the students of all periods have done so far. Texts and numbers are selected by a
 * number called `variant`, which is calculated from the positions of the student and of the content item. So they vary,
 * but are the same in every new database.
 */

import type { Database } from '../../core/database'
import { DAY, HOUR, MINUTE, startOfDay } from '../../core/time'
import { getUsers } from '../../core/users'
import { addComment, addReply } from '../circle/posts'
import { getStudents, type Student } from '../practice/activities'
import { ROLE } from '../practice/roles'
import { addCoachComment, giveFish, submitHomework } from './homework'
import { awardDailyChampion, awardPoints, getPoints } from './ledger'
import { getStudyPeriods, isOpen, type ContentItem, type Period } from './periods'
import { REFRAME_SCENES } from './resources'
import {
  COACH_COMMENT,
  createHomeworkText,
  createProfileFields,
  createReframeText,
  REPLY_TO_CLASSMATE,
  selectClassmateComment,
  selectHomeworkDraft,
} from './seedTexts'
import { completeItem, getStudyKey, startItem, StudyRecords, type Homework, type StudentItem } from './study'
import { isMeeting, isReframeForm } from './syllabus'

export function createSeedRecords(db: Database): StudyRecords {
  const study = new StudyRecords()
  for (const period of getStudyPeriods(db)) {
    const students = getStudentsInClass(db, period)
    seedPeriod({ db, study, students }, period)
    study.requiredPoints.set(period.activity.id, getRequiredPoints({ db, study, students }, period))
  }
  // The entries were added period by period, but newer entries have to have higher ids.
  study.ledger.sort((a, b) => a.earnedAt - b.earnedAt)
  study.ledger.forEach((entry, index) => {
    entry.id = index + 1
  })
  return study
}

interface SeedContext {
  db: Database
  study: StudyRecords
  /** The students of one period, who are all in the same class. The first one is the user `main`. */
  students: Student[]
}

/** Students whom the staff haven't put into a class yet have no records. */
const getStudentsInClass = (db: Database, { activity }: Period) =>
  getStudents(db, activity.id).filter(({ classId }) => classId !== undefined)

const REQUIRED_POINTS = 120
/** Less than the points for passing the exam. */
const MISSING_POINTS = 6

/**
 * On the last day of a period, the first student lacks only a few points. So one can try out how passing the exam earns
 * the license.
 */
function getRequiredPoints({ db, study, students }: SeedContext, { activity }: Period): number {
  const lastDay = activity.startsAt + (activity.days - 1) * DAY
  const isLastDay = startOfDay(db.now()) === lastDay
  if (!isLastDay || !students.length) return REQUIRED_POINTS
  return getPoints(study.ledger, students[0]) + MISSING_POINTS
}

/** The position in the list of users of somebody who hasn't completed anything yet. */
const BEGINNER_INDEX = 2

function seedPeriod(context: SeedContext, { days, contentItems }: Period) {
  const { db, study, students } = context
  const beginnerId = getUsers(db).all[BEGINNER_INDEX].userId
  contentItems.forEach((contentItem, itemIndex) => {
    if (!isOpen(db, contentItem)) return
    students.forEach((student, studentIndex) => {
      if (student.roleId === ROLE.COACH || student.userId === beginnerId) return
      seedItem(context, { student, contentItem }, studentIndex, itemIndex)
    })
  })

  const classmates = students.filter(({ roleId }) => roleId !== ROLE.COACH)
  const pastDays = days.filter(({ startsAt }) => startsAt < startOfDay(db.now()))
  for (const day of pastDays) awardDailyChampion(study.ledger, classmates, day)
}

/** Adds what a student has done with a content item: everything, only a draft of the homework, or nothing. */
function seedItem(context: SeedContext, studentItem: StudentItem, studentIndex: number, itemIndex: number) {
  const { db, study } = context
  const { contentItem } = studentItem
  // The factors make sure that neighbors in the lists get different texts.
  const variant = studentIndex * 7 + itemIndex * 3 + 9
  if (hasCompleted(db, studentItem, studentIndex, itemIndex)) {
    const submittedAt = getSubmissionTime(context, contentItem, studentIndex)
    seedCompletedItem(context, studentItem, variant, submittedAt)
    return
  }
  // The first student has a draft of all homework that is missing from earlier days.
  if (studentIndex === 0 && contentItem.hasHomework && !isFromToday(db, contentItem)) {
    startItem(study, studentItem)
    const draft = { homeworkDraft: selectHomeworkDraft(variant), sensitiveWord: [] }
    study.homeworkDrafts.set(getStudyKey(studentItem), draft)
  }
}

const isFromToday = (db: Database, { displayedOpenAt }: ContentItem) =>
  startOfDay(displayedOpenAt) === startOfDay(db.now())

/** The content items of earlier days that the first student hasn't completed, in the periods 401 and 402. */
const UNFINISHED_ITEM_IDS = [40111, 40112, 40113, 40201]

/**
 * Every third student has completed today's content items, apart from the meeting and the exam, which nobody has
 * attended or taken yet. Of the earlier items, the first student lacks `UNFINISHED_ITEM_IDS`, and the others lack one
 * in ten.
 */
function hasCompleted(db: Database, { contentItem }: StudentItem, studentIndex: number, itemIndex: number): boolean {
  if (isFromToday(db, contentItem)) {
    const isStillToCome = isMeeting(contentItem) || contentItem.type === 'FINAL_EXAM'
    return !isStillToCome && studentIndex % 3 === 1
  }
  if (studentIndex === 0) return !UNFINISHED_ITEM_IDS.includes(contentItem.id)
  return (studentIndex * 3 + itemIndex) % 10 !== 0
}

/** The students submit one after another from 21:00 on. If it is earlier than that, they have done so just now. */
function getSubmissionTime({ db, students }: SeedContext, contentItem: ContentItem, studentIndex: number): number {
  const openingDay = startOfDay(contentItem.displayedOpenAt)
  const timeInEvening = openingDay + 21 * HOUR + studentIndex * 2 * MINUTE
  const latestTime = db.now() - (students.length - studentIndex) * MINUTE
  // Just after midnight, `latestTime` is on the day before, when the content item wasn't open yet.
  return Math.max(openingDay, Math.min(timeInEvening, latestTime))
}

/** The score is in percent, and the exam has 20 questions. */
const SCORE_PER_QUESTION = 5

function seedCompletedItem(context: SeedContext, studentItem: StudentItem, variant: number, submittedAt: number) {
  const { study } = context
  const { student, contentItem } = studentItem
  const { type, resourceType, resourceId } = contentItem
  const createSubmission = () => ({ id: study.createId(), student, contentItem, submittedAt })

  // Nobody checks who has attended a meeting, so meetings are never completed.
  if (!isMeeting(contentItem)) completeItem(study, studentItem, submittedAt)
  if (contentItem.hasHomework) {
    const homework = seedHomework(context, studentItem, variant, submittedAt, createHomeworkText(variant))
    seedReactions(context, homework, variant)
  }
  if (isReframeForm(contentItem)) {
    seedHomework(context, studentItem, variant, submittedAt, createReframeText(variant))
  }
  if (type === 'INTAKE_QUESTIONNAIRE') {
    study.profilesByStudentId.set(student.id, { fields: createProfileFields(student.name, variant), submittedAt })
  }
  if (type === 'FINAL_EXAM') {
    // Everybody has passed, with 16 to 20 correct answers.
    const correctCount = 16 + (variant % 5)
    const score = correctCount * SCORE_PER_QUESTION
    study.examAttempts.push({ ...createSubmission(), submissionId: '', score, correctCount })
  }
  if (type === 'SURVEY') {
    // One choice, several choices, a score from 6 to 10, and a text that was left empty.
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

/** Submits homework that the feeds of the learning circle don't show. */
function seedHomework(
  { db, study }: SeedContext,
  studentItem: StudentItem,
  variant: number,
  submittedAt: number,
  text: string,
): Homework {
  const post = { content: text, writtenAt: submittedAt, isUnlisted: true, anonymousLikeCount: variant % 9 }
  // The page of a lesson lists the posts that are linked to it. Only posts of students who have an account should
  // appear there, so `topic: undefined` removes the link from the others.
  const hasAccount = getUsers(db).all.some(({ userId }) => userId === studentItem.student.userId)
  return submitHomework(db, study, studentItem, hasAccount ? post : { ...post, topic: undefined })
}

/** Adds what others have given to a student's homework: comments, fish, and a place among the featured homework. */
function seedReactions({ db, study, students }: SeedContext, homework: Homework, variant: number) {
  const { post, student, contentItem, submittedAt } = homework
  const hasClassmateComment = variant % 2 === 0
  const hasReply = variant % 4 === 0
  const hasCoachComment = variant % 4 === 0
  const isFeatured = variant % 5 === 0
  const minutesLater = (minutes: number) => Math.min(db.now(), submittedAt + minutes * MINUTE)

  if (hasClassmateComment) {
    const classmates = students.filter((other) => other !== student && other.roleId !== ROLE.COACH)
    const classmate = classmates[variant % classmates.length]
    const comment = addComment(db, post, {
      userId: classmate.userId,
      // Only even variants have a comment. Without the division, half of the texts would never be selected.
      content: selectClassmateComment(variant / 2),
      writtenAt: minutesLater(20),
    })
    if (hasReply) {
      addReply(db, comment, { userId: student.userId, content: REPLY_TO_CLASSMATE, writtenAt: minutesLater(35) })
    }
    giveFish(study, homework, classmate, 1 + (variant % 3), minutesLater(21))
  }
  if (hasCoachComment) {
    const coach = students.find(({ roleId }) => roleId === ROLE.COACH)!
    addCoachComment(db, study, homework, coach, COACH_COMMENT, minutesLater(50))
  }
  if (isFeatured) {
    post.isFeatured = true
    awardPoints(study.ledger, student, {
      type: 'featured',
      sourceId: homework.id,
      sourceName: contentItem.title,
      earnedAt: minutesLater(60),
    })
  }
}
