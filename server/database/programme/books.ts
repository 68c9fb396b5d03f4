/*
 * Fills a `Study` with plausible past work and then keeps it in step with what happens to homework
 * posts. `studyRecords` walks through the periods, and `seedPeriod` decides which student has done
 * which content. It passes completed work to `seedCompletedContent`, which hands homework on to
 * `seedDiscussion`. They all write into the same `Study`, whose ledger holds the points. Nothing
 * is random: the choices follow from the positions of student and content, and from the clock. The
 * handlers at the end look up the homework behind a post and award or revoke points in that
 * ledger.
 */
import { DAY, HOUR, startOfDay, MINUTE } from '../../core/time'
import { getScene } from './exercises'
import { awardPoints, awardDailyChampion, getPoints, revokePoints } from './ledger'
import { commentText, draftText, homeworkText, profileFields, reframeText, REPLY, REVIEW } from './seedTexts'
import { periods, type Content, type Period } from './periods'
import {
  startContent,
  completeContent,
  giveFish,
  submitHomework,
  getStepKey,
  addCoachComment,
  Study,
  type Homework,
  type Step,
} from './study'
import { FORUM } from '../circle/forums'
import { advanceMedal } from '../circle/honours'
import {
  addComment,
  addReply,
  registerPostSeeder,
  onPostCommented,
  onPostDeleted,
  onPostFeatured,
} from '../circle/posts'
import type { Post } from '../circle/post'
import { users } from '../../core/users'
import { defineTable, type Database } from '../../core/database'
import { ROLE, findStudentByUser, getStudents, type Student } from '../practice/runs'

/** The study records of all students, with seed data for the days before today. */

/** Index of the user who hasn't studied anything yet. */
const NEWCOMER_INDEX = 2
/** What the first student hasn't completed: the positions of these contents, by period. */
const UNFINISHED_CONTENTS: Record<number, number[]> = { 401: [11, 12, 13], 402: [1] }

/** What the seed functions below need. Their parameter `n` selects texts and numbers, so that the records differ. */
interface SeedContext {
  db: Database
  study: Study
  /** The students of the class. Seed user 0 is the first. */
  students: Student[]
}

function seedDiscussion({ db, study, students }: SeedContext, homework: Homework, n: number) {
  const { post, student, content } = homework
  // Capped at the present, so that work done a few minutes ago gets no comments from the future.
  const minutesLater = (minutes: number) => Math.min(db.now(), homework.time + minutes * MINUTE)
  // Neither the author nor a coach can be the friend. At least one other student must remain,
  // because `n % 0` is `NaN` and would select nobody.
  const classmates = students.filter((other) => other !== student && other.roleId !== ROLE.COACH)
  const friend = classmates[n % classmates.length]
  if (n % 2 === 0) {
    const writtenAt = minutesLater(20)
    const comment = addComment(db, post, { userId: friend.userId, content: commentText(n / 2), writtenAt })
    if (n % 4 === 0) addReply(db, comment, { userId: student.userId, content: REPLY, writtenAt: minutesLater(35) })
    giveFish(study, homework, friend, 1 + (n % 3), minutesLater(21))
  }
  if (n % 4 === 0) {
    const coach = students.find(({ roleId }) => roleId === ROLE.COACH)!
    addCoachComment(db, study, homework, coach, REVIEW, minutesLater(50))
  }
  if (n % 5 === 0) {
    // The flag is set directly, so the points are awarded here as well. Their source is the id of
    // the homework, by which `onPostFeatured` revokes them later.
    post.picked = 1
    const award = { source: homework.id, description: content.title, time: minutesLater(60) }
    awardPoints(study.ledger, student, { ...award, type: 'featured' })
  }
}

function seedCompletedContent(context: SeedContext, step: Step, n: number, time: number) {
  const { db, study } = context
  const { student, content } = step
  // A function rather than an object, so that each record takes a fresh id, and only when one is
  // needed.
  const createSubmission = () => ({ id: study.id(), ...step, time })
  // The circle's feeds don't show seeded homework, and the pages of the lessons only that of seed users.
  const isSeedUser = users(db).all.some(({ userId }) => userId === student.userId)
  const postFields = { writtenAt: time, unlisted: true, likes: n % 9, ...(!isSeedUser && { about: undefined }) }

  if (content.type !== 'LIVE_REMINDER') completeContent(study, step, time)
  if (content.homework) {
    const homework = submitHomework(db, study, step, { ...postFields, content: homeworkText(n) })
    seedDiscussion(context, homework, n)
  }
  if (content.resourceType === 'REFRAME_TRAINING') {
    submitHomework(db, study, step, { ...postFields, content: reframeText(n) })
  }
  if (content.type === 'INTAKE_QUESTIONNAIRE') {
    study.profiles.set(student.id, { fields: profileFields(student.name, n), time })
  }
  if (content.type === 'FINAL_EXAM') {
    // Score and correct answers must agree at 5 points per answer: `n` = 12 gives 80 + 2 * 5 = 90
    // and 16 + 2 = 18.
    const score = 80 + (n % 5) * 5
    study.attempts.push({ ...createSubmission(), submissionId: '', score, correctCount: 16 + (n % 5) })
  }
  if (content.type === 'SURVEY') {
    study.surveys.push({ ...createSubmission(), answers: [String(n % 3), ['0', '3'], 6 + (n % 5), ''] })
  }
  if (content.resourceType === 'REFRAME_SCENE') {
    const { possibilityReference, expressionReference } = getScene(content.resourceId)
    study.reframes.push({
      ...createSubmission(),
      otherPossibilities: possibilityReference,
      newExpression: expressionReference,
      shared: n % 3 === 0,
    })
  }
}

function seedPeriod(db: Database, study: Study, { run, days, contents }: Period) {
  // Students who aren't in a class yet get no records. The order matters, as the index of a
  // student decides what they have done.
  const students = getStudents(db, run.id).filter(({ classId }) => classId)
  const context = { db, study, students }
  const today = startOfDay(db.now())
  const newcomerId = users(db).all[NEWCOMER_INDEX].userId

  /** Before today most students have done most contents. Today only some have, and nobody has taken the exam yet. */
  function isCompleted(content: Content, contentIndex: number, studentIndex: number): boolean {
    if (startOfDay(content.openAt) === today) {
      const canBeDoneEarly = content.type !== 'FINAL_EXAM' && content.type !== 'LIVE_REMINDER'
      return canBeDoneEarly && studentIndex % 3 === 1
    }
    // The listed positions count from 1, hence the `+ 1`. A period that isn't listed yields
    // `undefined`, so its first student has completed everything from earlier days.
    if (studentIndex === 0) return !UNFINISHED_CONTENTS[run.id]?.includes(contentIndex + 1)
    // Skips one in ten contents, at a different place for neighbouring students: student 1 misses
    // index 7 (3 + 7 = 10), student 2 index 4 (6 + 4 = 10).
    return (studentIndex * 3 + contentIndex) % 10 !== 0
  }

  contents.forEach((content, contentIndex) => {
    const day = startOfDay(content.openAt)
    if (day > today) return
    students.forEach((student, studentIndex) => {
      if (student.roleId === ROLE.COACH || student.userId === newcomerId) return
      const step = { student, content }
      // Student 1 at content index 8 gets 7 + 24 + 9 = 40. If that is homework, it receives a
      // comment with a reply, 1 + 40 % 3 = 2 fish, a coach's comment and the featured award.
      const n = studentIndex * 7 + contentIndex * 3 + 9
      if (isCompleted(content, contentIndex, studentIndex)) {
        const evening = day + 21 * HOUR + studentIndex * 2 * MINUTE
        // For today's contents the evening may still lie ahead. Among 46 students, the one at
        // index 10 then finished 36 minutes ago, so times stay in the past and keep the order of
        // the students.
        const latestTime = db.now() - (students.length - studentIndex) * MINUTE
        seedCompletedContent(context, step, n, Math.min(evening, latestTime))
        return
      }
      // The first student has drafts of the homework that is missing.
      if (studentIndex > 0 || day === today || !content.homework) return
      startContent(study, step)
      study.drafts.set(getStepKey(step), { homeworkDraft: draftText(n), sensitiveWord: [] })
    })
  })

  // Today is left out, since its points can still change. This follows the loop above because the
  // ledger must already hold the points of the past days.
  const pastDays = days.filter(({ starts }) => starts < today)
  for (const classId of new Set(students.map((student) => student.classId))) {
    const classmates = students.filter((student) => student.classId === classId && student.roleId !== ROLE.COACH)
    for (const day of pastDays) awardDailyChampion(study.ledger, classmates, day)
  }
}

/** On the last day, the first student lacks this many points for the licence. Passing the exam gives more. */
const MISSING_POINTS = 6

export const studyRecords = defineTable((db) => {
  const study = new Study()
  for (const period of periods(db)) {
    seedPeriod(db, study, period)
    // The first day counts: a run of 15 days that started 14 days ago is on its last day today.
    const lastDay = period.run.startsAt + (period.run.days - 1) * DAY
    const isLastDay = startOfDay(db.now()) === lastDay
    const [firstStudent] = getStudents(db, period.run.id)
    // Must follow `seedPeriod`, which earns the points counted here. It changes the period itself,
    // not the study records.
    if (isLastDay && firstStudent) period.threshold = getPoints(study.ledger, firstStudent) + MISSING_POINTS
  }
  // Entries were added content by content, with comments dated later than the work. Sorting by
  // time before numbering makes the ids chronological, starting at 1.
  study.ledger
    .sort((a, b) => a.time - b.time)
    .forEach((entry, i) => {
      entry.id = i + 1
    })
  return study
})
registerPostSeeder(studyRecords)

/**
 * Compares the post by identity, so a copy of it finds nothing. Posts of other forums return
 * before the study records are requested.
 */
const findHomework = (db: Database, post: Post) =>
  post.forumId === FORUM.HOMEWORK ? studyRecords(db).homework.find((homework) => homework.post === post) : undefined

onPostFeatured((db, post) => {
  const homework = findHomework(db, post)
  if (!homework) return
  const { id: source, student, content } = homework
  const { ledger } = studyRecords(db)
  if (post.picked)
    awardPoints(ledger, student, { type: 'featured', source, description: content.title, time: db.now() })
  else revokePoints(ledger, student, 'featured', source)
})

/** Shorter comments give no points. */
const MIN_REVIEW_LENGTH = 100
onPostCommented((db, post, { userId, content }) => {
  const homework = findHomework(db, post)
  const writer = homework && findStudentByUser(db, homework.student.activityId, userId)
  if (!homework || !writer || writer === homework.student) return
  // Set before the length check: a short comment by a coach marks the homework as reviewed, though
  // it gives no points.
  if (writer.roleId === ROLE.COACH) homework.reviewed = true
  // Spreading counts code points, so an emoji stored as a surrogate pair counts once, not twice.
  // Exactly 100 is enough.
  if ([...content].length < MIN_REVIEW_LENGTH) return
  const award = { source: homework.id, description: homework.content.title, time: db.now() }
  awardPoints(studyRecords(db).ledger, writer, { ...award, type: 'review' })
  awardPoints(studyRecords(db).ledger, homework.student, { ...award, type: 'reviewed' })
})

// After a homework was deleted, it can be submitted again. Only the points for submitting it are revoked.
onPostDeleted((db, post) => {
  const homework = findHomework(db, post)
  if (!homework) return
  const study = studyRecords(db)
  study.homework.splice(study.homework.indexOf(homework), 1)
  // These points are keyed by the content, unlike those for reviews and featuring, which are keyed
  // by the homework.
  revokePoints(study.ledger, homework.student, 'homework', homework.content.id)
  advanceMedal(db, post.userId, 'homework', -1)
})
