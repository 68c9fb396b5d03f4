/**
 * The study records that exist when the mock server starts. They are the same in every new database. This file decides
 * which students have completed which content items. `seedSubmissions.ts` creates what they have submitted for them, and
 * `seedReactions.ts` what others have done with it.
 *
 * Records get their ids in the order in which they are created. Browser tests and `docs/exploring.md` use some of these
 * ids, so update them if you add or remove records: see `tests/programme/seedData.ts`.
 */

import type { Database } from '../../core/database'
import { DAY, HOUR, MINUTE, startOfDay } from '../../core/time'
import { getSeedUser } from '../../core/users'
import { getStudents, type Student } from '../practice/activities'
import { isCoach } from '../practice/roles'
import { awardDailyChampion, getPoints } from './ledger'
import { getStudyPeriods, isOpen, type ContentItem, type Period } from './periods'
import { seedCompletedItem, type SeedContext } from './seedSubmissions'
import { selectHomeworkDraft } from './seedTexts'
import { getStudyKey, startItem, StudyRecords, type StudentItem } from './study'
import { isMeeting } from './syllabus'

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

/**
 * Returns the students in the only class of the period, and their coach. Students whom the staff haven't put into the
 * class yet have no records.
 */
const getClassMembers = (db: Database, { activity }: Period) =>
  getStudents(db, activity.id).filter(({ classId }) => classId !== undefined)

const isMainUser = (db: Database, { userId }: Student) => userId === getSeedUser(db, 'main').userId

const REQUIRED_POINTS = 120

/** Less than the points for passing the exam. */
const MISSING_POINTS = 6

/**
 * Returns how many points students need for the license. On the last day of a period, the user `main` is only a few
 * points short, so that a developer can pass the exam and see how that earns the license.
 */
function getRequiredPoints({ db, study, members }: SeedContext, { activity }: Period): number {
  const { startsAt, days: dayCount } = activity
  const lastDay = startsAt + (dayCount - 1) * DAY
  const isLastDay = startOfDay(db.now()) === lastDay
  const mainStudent = members.find((member) => isMainUser(db, member))
  if (!isLastDay || !mainStudent) return REQUIRED_POINTS
  return getPoints(study.ledger, mainStudent) + MISSING_POINTS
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

/** Adds what a student has done with a content item: everything, only a draft of the homework, or nothing. */
function seedItem(context: SeedContext, studentItem: StudentItem, position: Position) {
  const { db, study } = context
  const { student, contentItem } = studentItem
  const variant = getVariant(position)
  if (hasCompleted(db, studentItem, position)) {
    const submittedAt = getSubmissionTime(context, contentItem, position.studentIndex)
    seedCompletedItem(context, studentItem, { variant, submittedAt })
    return
  }
  // The user `main` has a draft of all homework that is missing from earlier days.
  if (isMainUser(db, student) && contentItem.hasHomework && !isFromToday(db, contentItem)) {
    startItem(study, studentItem)
    const draft = { homeworkDraft: selectHomeworkDraft(variant), sensitiveWord: [] }
    study.homeworkDrafts.set(getStudyKey(studentItem), draft)
  }
}

/**
 * Returns a number that selects the texts of a record, and the reactions to it. The factors make sure that neighbors in
 * both lists get different ones.
 */
const getVariant = ({ studentIndex, itemIndex }: Position) => studentIndex * 7 + itemIndex * 3 + 9

const isFromToday = (db: Database, { displayedOpenAt }: ContentItem) =>
  startOfDay(displayedOpenAt) === startOfDay(db.now())

/** The content items of earlier days that the user `main` hasn't completed, in the periods 401 and 402. */
const UNFINISHED_ITEM_IDS = [40111, 40112, 40113, 40201]

function hasCompleted(db: Database, { student, contentItem }: StudentItem, position: Position): boolean {
  const { studentIndex, itemIndex } = position
  if (isFromToday(db, contentItem)) {
    // Nobody has attended today's meeting or taken today's exam yet.
    if (isMeeting(contentItem) || contentItem.type === 'FINAL_EXAM') return false
    const isEveryThirdStudent = studentIndex % 3 === 1
    return isEveryThirdStudent
  }
  if (isMainUser(db, student)) return !UNFINISHED_ITEM_IDS.includes(contentItem.id)
  // The other students lack one item in ten, and not all of them the same one.
  const isMissing = (studentIndex * 3 + itemIndex) % 10 === 0
  return !isMissing
}

/**
 * Returns when a student has completed a content item. The students do so one after another from 21:00 on. If it is
 * earlier than that, they have done so just now.
 */
function getSubmissionTime({ db, members }: SeedContext, contentItem: ContentItem, studentIndex: number): number {
  const openingDay = startOfDay(contentItem.displayedOpenAt)
  const timeInEvening = openingDay + 21 * HOUR + studentIndex * 2 * MINUTE
  const latestTime = db.now() - (members.length - studentIndex) * MINUTE
  // Just after midnight, `latestTime` is on the day before, when the content item wasn't open yet.
  return Math.max(openingDay, Math.min(timeInEvening, latestTime))
}
