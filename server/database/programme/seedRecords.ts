/**
 * The study records that exist when the mock server starts: what the students of all periods have done so far. They are
 * the same in every new database. A number called `variant` selects the texts and numbers of each record.
 */

import type { Database } from '../../core/database'
import { DAY, HOUR, MINUTE, startOfDay } from '../../core/time'
import { getSeedUser, getUsers } from '../../core/users'
import { addComment, addReply } from '../circle/comments'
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
    const context = { db, study, members: getClassMembers(db, period) }
    seedPeriod(context, period)
    // Depends on the points that `seedPeriod` has awarded.
    study.requiredPoints.set(period.activity.id, getRequiredPoints(context, period))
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
  /** The students and coaches of one period, who are all in the same class. The first one is the user `main`. */
  members: Student[]
}

/** Students whom the staff haven't put into a class yet have no records. */
const getClassMembers = (db: Database, { activity }: Period) =>
  getStudents(db, activity.id).filter(({ classId }) => classId !== undefined)

const isCoach = ({ roleId }: Student) => roleId === ROLE.COACH

const REQUIRED_POINTS = 120
/** Less than the points for passing the exam. */
const MISSING_POINTS = 6

/**
 * On the last day of a period, the user `main` is only a few points short, so that a developer can pass the exam and see
 * how that earns the license.
 */
function getRequiredPoints({ db, study, members }: SeedContext, { activity }: Period): number {
  const { startsAt, days: dayCount } = activity
  const lastDay = startsAt + (dayCount - 1) * DAY
  const isLastDay = startOfDay(db.now()) === lastDay
  if (!isLastDay || !members.length) return REQUIRED_POINTS
  return getPoints(study.ledger, members[0]) + MISSING_POINTS
}

function seedPeriod(context: SeedContext, { days, contentItems }: Period) {
  const { db, study, members } = context
  // This user hasn't completed anything yet.
  const beginnerId = getSeedUser(db, 'customer').userId
  contentItems.forEach((contentItem, itemIndex) => {
    if (!isOpen(db, contentItem)) return
    members.forEach((student, studentIndex) => {
      if (isCoach(student) || student.userId === beginnerId) return
      seedItem(context, { student, contentItem }, { studentIndex, itemIndex })
    })
  })

  const students = members.filter((member) => !isCoach(member))
  const pastDays = days.filter(({ startsAt }) => startsAt < startOfDay(db.now()))
  for (const day of pastDays) awardDailyChampion(study.ledger, students, day)
}

/** The positions of the student among the members of the class, and of the content item in the period. */
interface Position {
  studentIndex: number
  itemIndex: number
}

/**
 * Neighbors in both lists get different numbers, and so different texts. The numbers have no other meaning, and 9 only
 * decides who gets which text.
 */
const getVariant = ({ studentIndex, itemIndex }: Position) => studentIndex * 7 + itemIndex * 3 + 9

/** Adds what a student has done with a content item: everything, only a draft of the homework, or nothing. */
function seedItem(context: SeedContext, studentItem: StudentItem, position: Position) {
  const { db, study } = context
  const { contentItem } = studentItem
  const { studentIndex } = position
  const variant = getVariant(position)
  if (hasCompleted(db, studentItem, position)) {
    const submittedAt = getSubmissionTime(context, contentItem, studentIndex)
    seedCompletedItem(context, studentItem, { variant, submittedAt })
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
function hasCompleted(db: Database, { contentItem }: StudentItem, { studentIndex, itemIndex }: Position): boolean {
  if (isFromToday(db, contentItem)) {
    const isStillToCome = isMeeting(contentItem) || contentItem.type === 'FINAL_EXAM'
    return !isStillToCome && studentIndex % 3 === 1
  }
  if (studentIndex === 0) return !UNFINISHED_ITEM_IDS.includes(contentItem.id)
  return (studentIndex * 3 + itemIndex) % 10 !== 0
}

/** The students submit one after another from 21:00 on. If it is earlier than that, they have done so just now. */
function getSubmissionTime({ db, members }: SeedContext, contentItem: ContentItem, studentIndex: number): number {
  const openingDay = startOfDay(contentItem.displayedOpenAt)
  const timeInEvening = openingDay + 21 * HOUR + studentIndex * 2 * MINUTE
  const latestTime = db.now() - (members.length - studentIndex) * MINUTE
  // Just after midnight, `latestTime` is on the day before, when the content item wasn't open yet.
  return Math.max(openingDay, Math.min(timeInEvening, latestTime))
}

interface SeedSubmission {
  variant: number
  submittedAt: number
}

/** The score is in percent, and the exam has 20 questions. */
const SCORE_PER_QUESTION = 5

/** Completes the content item, and adds what the student has submitted for it. That depends on the kind of item. */
function seedCompletedItem(context: SeedContext, studentItem: StudentItem, submission: SeedSubmission) {
  const { study } = context
  const { student, contentItem } = studentItem
  const { type, resourceType, resourceId } = contentItem
  const { variant, submittedAt } = submission
  const createSubmission = () => ({ id: study.createId(), student, contentItem, submittedAt })

  // Nobody checks who has attended a meeting, so meetings are never completed.
  if (!isMeeting(contentItem)) completeItem(study, studentItem, submittedAt)
  if (contentItem.hasHomework) {
    const homework = seedHomework(context, studentItem, submission, createHomeworkText(variant))
    seedReactions(context, homework, variant)
  }
  if (isReframeForm(contentItem)) {
    seedHomework(context, studentItem, submission, createReframeText(variant))
  }
  if (type === 'INTAKE_QUESTIONNAIRE') {
    study.profilesByStudentId.set(student.id, { fields: createProfileFields(student.name, variant), submittedAt })
  }
  if (type === 'FINAL_EXAM') {
    // Everybody has passed, with 16 to 20 correct answers.
    const correctCount = 16 + (variant % 5)
    const score = correctCount * SCORE_PER_QUESTION
    // The server recognizes repeated requests by the `submissionId`. There was no request for this attempt.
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
  { variant, submittedAt }: SeedSubmission,
  text: string,
): Homework {
  const post = { content: text, writtenAt: submittedAt, isUnlisted: true, anonymousLikeCount: variant % 9 }
  const hasAccount = getUsers(db).some(({ userId }) => userId === studentItem.student.userId)
  if (hasAccount) return submitHomework(db, study, studentItem, post)
  // By default, `submitHomework` links the post to its lesson, whose page lists the linked posts. Only posts of students
  // who have an account should appear there, so `undefined` replaces the link.
  return submitHomework(db, study, studentItem, { ...post, topic: undefined })
}

/** Adds what others have given to a student's homework: comments, fish, and a place among the featured homework. */
function seedReactions(context: SeedContext, homework: Homework, variant: number) {
  if (variant % 2 === 0) seedClassmateReactions(context, homework, variant)
  if (variant % 4 === 0) {
    const coach = context.members.find(isCoach)!
    addCoachComment(context.db, context.study, homework, coach, COACH_COMMENT, getReactionTime(context, homework, 50))
  }
  if (variant % 5 === 0) featureHomework(context, homework)
}

const getReactionTime = ({ db }: SeedContext, { submittedAt }: Homework, minutesLater: number) =>
  Math.min(db.now(), submittedAt + minutesLater * MINUTE)

/** A classmate comments on the homework and gives it fish. The student replies to every second comment. */
function seedClassmateReactions(context: SeedContext, homework: Homework, variant: number) {
  const { db, study, members } = context
  const { post, student } = homework
  const classmates = members.filter((member) => member !== student && !isCoach(member))
  const classmate = classmates[variant % classmates.length]
  const comment = addComment(db, post, {
    userId: classmate.userId,
    // `variant` is always even here. Without the division, half of the texts would never be selected.
    content: selectClassmateComment(variant / 2),
    writtenAt: getReactionTime(context, homework, 20),
  })
  if (variant % 4 === 0) {
    const writtenAt = getReactionTime(context, homework, 35)
    addReply(db, comment, { userId: student.userId, content: REPLY_TO_CLASSMATE, writtenAt })
  }
  giveFish(study, homework, classmate, 1 + (variant % 3), getReactionTime(context, homework, 21))
}

function featureHomework(context: SeedContext, homework: Homework) {
  const { id, post, student, contentItem } = homework
  post.isFeatured = true
  awardPoints(context.study.ledger, student, {
    type: 'featured',
    sourceId: id,
    sourceName: contentItem.title,
    earnedAt: getReactionTime(context, homework, 60),
  })
}
