/*
 * Replays what each period's students did before now, so that a fresh world opens with homework,
 * discussions, exams, surveys and points already in place. `books` walks the periods, `relive`
 * picks who did which content and when, and `doContent` and `discuss` record it in one shared
 * `Study`. After that, the handlers at the end keep this record in step with the circle when a
 * homework post is featured, commented on or deleted.
 */
import { DAY, HOUR, midnightBefore, MINUTE } from '../../core/time'
import { sceneOf } from './exercises'
import { award, crownDay, pointsOf, takeBack } from './ledger'
import { commentText, draftText, homeworkText, profileFields, reframeText, REPLY, REVIEW } from './pastTexts'
import { periods, type Period } from './periods'
import { begin, complete, giveFish, handIn, placeOf, review, Study, type Homework, type Step } from './study'
import { FORUM } from '../circle/forums'
import { advanceMedal } from '../circle/honours'
import { addComment, addReply, seedsPosts, whenCommented, whenDeleted, whenFeatured } from '../circle/posts'
import type { Post } from '../circle/post'
import { members } from '../../core/members'
import { slice, type World } from '../../core/world'
import { ROLE, studentIn, studentsOf, type Student } from '../practice/runs'

/** The world's record of study, seeded with what the students did before it began. */

/** The member who has done nothing yet. */
const NEWCOMER = 2
/** Contents, by their number, that the first member has left undone or is in the middle of, by period. */
const UNDONE: Record<number, number[]> = { 401: [11, 12, 13], 402: [1] }

interface Past {
  world: World
  /**
   * Passed along because `books(world)` is still being built while the past is replayed.
   */
  study: Study
  /** In the class's order; the first member is the first. */
  students: Student[]
}

/**
 * The number `n` decides what happens: even brings a comment and fish, a multiple of 4 also a
 * reply and the coach's review, a multiple of 5 a feature. With n = 20 all of it happens, and the
 * fish are 1 + 20 % 3 = 3. An even `n` needs another student besides the author and the coach, or
 * `friend` is undefined.
 */
function discuss({ world, study, students }: Past, homework: Homework, n: number) {
  const { post, student, content } = homework
  // Capped at now, so that homework handed in minutes ago gets no comment from the future.
  const later = (minutes: number) => Math.min(world.now(), homework.time + minutes * MINUTE)
  const others = students.filter((one) => one !== student && one.roleId !== ROLE.COACH)
  const friend = others[n % others.length]
  if (n % 2 === 0) {
    const comment = addComment(world, post, { userId: friend.userId, content: commentText(n / 2), written: later(20) })
    if (n % 4 === 0) addReply(world, comment, { userId: student.userId, content: REPLY, written: later(35) })
    giveFish(study, homework, friend, 1 + (n % 3), later(21))
  }
  if (n % 4 === 0)
    review(
      world,
      study,
      homework,
      students.find(({ roleId }) => roleId === ROLE.COACH)!,
      REVIEW,
      later(50),
    )
  if (n % 5 !== 0) return
  post.picked = 1
  award(study.ledger, student, { type: 'featured', source: homework.id, description: content.title, time: later(60) })
}

function doContent(past: Past, step: Step, n: number, time: number) {
  const { world, study } = past
  const { student, content } = step
  // A function, so that an id is drawn just for the records that are really made.
  const handed = () => ({ id: study.id(), ...step, time })
  // The past stays out of the circle's feeds, and only members' homework stands under the public lesson.
  const isMember = members(world).all.some(({ userId }) => userId === student.userId)
  // Spreading `false` adds nothing, so a member's post has no `about` key at all, while the others
  // carry one that is explicitly undefined.
  const post = { written: time, unlisted: true, likes: n % 9, ...(!isMember && { about: undefined }) }

  if (content.type !== 'LIVE_REMINDER') complete(study, step, time)
  if (content.homework) discuss(past, handIn(world, study, step, { ...post, content: homeworkText(n) }), n)
  if (content.resourceType === 'REFRAME_TRAINING') handIn(world, study, step, { ...post, content: reframeText(n) })
  if (content.type === 'INTAKE_QUESTIONNAIRE')
    study.profiles.set(student.id, { fields: profileFields(student.name, n), time })
  // Score and count move together: n = 9 gives 100 with 20 correct, n = 10 gives 80 with 16.
  if (content.type === 'FINAL_EXAM')
    study.attempts.push({ ...handed(), submissionId: '', score: 80 + (n % 5) * 5, correctCount: 16 + (n % 5) })
  if (content.type === 'SURVEY')
    study.surveys.push({ ...handed(), answers: [String(n % 3), ['0', '3'], 6 + (n % 5), ''] })
  if (content.resourceType === 'REFRAME_SCENE') {
    const { possibilityReference, expressionReference } = sceneOf(content.resourceId)
    study.reframes.push({
      ...handed(),
      otherPossibilities: possibilityReference,
      newExpression: expressionReference,
      shared: n % 3 === 0,
    })
  }
}

function relive(world: World, study: Study, { run, days, contents }: Period) {
  // Students who still wait for a class have no past.
  const students = studentsOf(world, run.id).filter(({ classId }) => classId)
  const past = { world, study, students }
  const today = midnightBefore(world.now())
  const newcomer = members(world).all[NEWCOMER].userId
  contents.forEach((content, c) => {
    const day = midnightBefore(content.openAt)
    if (day > today) return
    students.forEach((student, s) => {
      if (student.roleId === ROLE.COACH || student.userId === newcomer) return
      const step = { student, content }
      const n = s * 7 + c * 3 + 9
      // Today only some early birds have studied, and the exam waits; before, every tenth task was skipped.
      const early = s % 3 === 1 && content.type !== 'FINAL_EXAM' && content.type !== 'LIVE_REMINDER'
      // `UNDONE` counts contents from 1, hence `c + 1`; a period without an entry there leaves
      // nothing undone. For the others, s = 1 and c = 7 give 10, so that content is skipped.
      const done = day === today ? early : s === 0 ? !UNDONE[run.id]?.includes(c + 1) : (s * 3 + c) % 10 !== 0
      // From 21:00 on, two minutes apart in class order. The cap keeps that order and stays at
      // least a minute before now: in a class of 46, s = 1 is at most 45 minutes ago.
      const time = Math.min(day + 21 * HOUR + s * 2 * MINUTE, world.now() - (students.length - s) * MINUTE)
      if (done) return doContent(past, step, n, time)
      // What remains is the first member's unfinished homework of earlier days, which gets begun
      // and drafted.
      if (s > 0 || day === today || !content.homework) return
      begin(study, step)
      study.drafts.set(placeOf(step), { homeworkDraft: draftText(n), sensitiveWord: [] })
    })
  })
  // Runs after all contents, when the ledger holds the whole period's points. Today is not over,
  // so it gets no crown.
  for (const classId of new Set(students.map((one) => one.classId))) {
    const classmates = students.filter((one) => one.classId === classId && one.roleId !== ROLE.COACH)
    for (const day of days) if (day.starts < today) crownDay(study.ledger, classmates, day)
  }
}

/** How far the first member is from the licence on the last day: less than the exam brings. */
const SHORT_OF_LICENCE = 6

export const books = slice((world) => {
  const study = new Study()
  for (const period of periods(world)) {
    relive(world, study, period)
    // A run of 15 days that began 14 days ago is on its last day.
    const lastDay = midnightBefore(world.now()) === period.run.starts + (period.run.days - 1) * DAY
    const [first] = studentsOf(world, period.run.id)
    if (lastDay && first) period.threshold = pointsOf(study.ledger, first) + SHORT_OF_LICENCE
  }
  // Entries were added period by period and student by student, so they are sorted by time before
  // the ids count up from 1.
  study.ledger.sort((a, b) => a.time - b.time).forEach((entry, i) => (entry.id = i + 1))
  return study
})
seedsPosts(books)

/**
 * Matches the post object itself, so a copy of a post would find nothing.
 */
const homeworkIn = (world: World, post: Post) =>
  post.forumId === FORUM.HOMEWORK ? books(world).homework.find((one) => one.post === post) : undefined

whenFeatured((world, post) => {
  const homework = homeworkIn(world, post)
  if (!homework) return
  const { id: source, student, content } = homework
  const { ledger } = books(world)
  // The source is the homework's id, as in `discuss`, so unpicking a post also takes back a seeded
  // feature.
  if (post.picked) award(ledger, student, { type: 'featured', source, description: content.title, time: world.now() })
  else takeBack(ledger, student, 'featured', source)
})

/** From this many letters on, a classmate's comment counts as a review. */
const REVIEW_LETTERS = 100
whenCommented((world, post, { userId, content }) => {
  const homework = homeworkIn(world, post)
  const writer = homework && studentIn(world, homework.student.runId, userId)
  if (!homework || !writer || writer === homework.student) return
  // Comes before the length check: a short comment from the coach counts as a review too.
  if (writer.roleId === ROLE.COACH) homework.reviewed = true
  // Spreading counts code points, so an emoji outside the basic plane is one letter, not two.
  if ([...content].length < REVIEW_LETTERS) return
  const earning = { source: homework.id, description: homework.content.title, time: world.now() }
  award(books(world).ledger, writer, { ...earning, type: 'review' })
  award(books(world).ledger, homework.student, { ...earning, type: 'reviewed' })
})

// Deleted homework can be written again, and its points are gone until then; what it earned besides stays.
whenDeleted((world, post) => {
  const homework = homeworkIn(world, post)
  if (!homework) return
  const study = books(world)
  study.homework.splice(study.homework.indexOf(homework), 1)
  // Homework points go by the content's id. Points for features and reviews carry the homework's
  // own id, so they are untouched here.
  takeBack(study.ledger, homework.student, 'homework', homework.content.id)
  advanceMedal(world, post.userId, 'homework', -1)
})
