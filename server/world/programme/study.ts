import type { HomeworkDraft } from '@/apis/records/practice'
import type { CompletionStatus, ContentType, HomeworkStatus, ProfileFields, RecordType } from '@/apis/records/programme'
import { sumOf } from '../../core/rows'
import { award, type Ledger, type PointType } from './ledger'
import { pieceWith, type Content } from './periods'
import { FORUM } from '../circle/forums'
import type { About, Post } from '../circle/post'
import { addComment, publishPost } from '../circle/posts'
import type { Said } from '../../core/family'
import type { World } from '../../core/world'
import { readsOf } from '../lessons/content'
import type { Student } from '../practice/runs'

/** What students have done, and the steps that add to it. `books` in `books.ts` holds the world's. */

/** Something that a student has handed in. */
interface Handed {
  id: number
  student: Student
  content: Content
  time: number
}
/** Its text, its discussion and whether it is featured stand in its post. */
export interface Homework extends Handed {
  post: Post
  /** A coach has commented on it. */
  reviewed: boolean
  fish: Array<{ from: Student; count: number }>
}
interface ReframeAnswer extends Handed {
  otherPossibilities: string
  newExpression: string
  shared: boolean
}
export interface SurveyAnswer extends Handed {
  /** One element a topic. */
  answers: unknown[]
}
export interface Attempt extends Handed {
  /** The app's name for it: a repeated submission is the same attempt. */
  submissionId: string
  score: number
  correctCount: number
}
export interface Listened {
  /** The whole seconds that were heard. */
  seconds: Set<number>
  /** Where and when the sound was last reported as playing. */
  playing?: { position: number; time: number }
}

export class Study {
  private lastId = 600_000
  id = () => ++this.lastId
  homework: Homework[] = []
  reframes: ReframeAnswer[] = []
  surveys: SurveyAnswer[] = []
  attempts: Attempt[] = []
  ledger: Ledger = []
  /** By `placeOf`. */
  progress = new Map<string, CompletionStatus>()
  drafts = new Map<string, Said<HomeworkDraft>>()
  listened = new Map<string, Listened>()
  /** By student. */
  profiles = new Map<number, { fields: ProfileFields; time: number }>()
  /** The days on which each student has signed in. */
  signIns = new Map<number, Set<number>>()
}

/** One student at one content. */
export interface Step {
  student: Student
  content: Content
}
export const placeOf = ({ student, content }: Step) => `${student.id} ${content.id}`
export const handedAt = <T extends Handed>(rows: T[], { student, content }: Step) =>
  rows.find((row) => row.student === student && row.content === content)

export const statusOf = (study: Study, step: Step) => study.progress.get(placeOf(step)) ?? 'NOT_STARTED'

export function homeworkStatusOf(study: Study, step: Step): HomeworkStatus {
  const homework = handedAt(study.homework, step)
  if (homework) return homework.reviewed ? 'COMMENTED' : 'SUBMITTED'
  return study.drafts.has(placeOf(step)) ? 'DRAFT' : 'NOT_SUBMITTED'
}

/** A status is never lowered. */
export function begin(study: Study, step: Step) {
  if (statusOf(study, step) === 'NOT_STARTED') study.progress.set(placeOf(step), 'IN_PROGRESS')
}

const EARNS: Partial<Record<ContentType, PointType>> = {
  COURSE: 'course',
  REFRAME_TRAINING: 'reframe',
  INTAKE_QUESTIONNAIRE: 'profile',
  FINAL_EXAM: 'exam',
}

/** Also gives the content's points, once. */
export function complete(study: Study, step: Step, time: number) {
  const { id: source, type, title: description } = step.content
  study.progress.set(placeOf(step), 'COMPLETED')
  if (EARNS[type]) award(study.ledger, step.student, { type: EARNS[type], source, description, time })
}

export const recordTypeOf = ({ content: { type } }: Homework): RecordType =>
  type === 'LIVE_REMINDER' || type === 'REFRAME_TRAINING' ? type : 'COURSE'

const POST_KINDS: Record<string, number> = { course: 1, article: 2, video: 4 }
function aboutOf(world: World, { type, resourceId }: Content): About | undefined {
  const piece = type === 'COURSE' ? pieceWith(resourceId) : undefined
  if (!piece) return undefined
  const { kind, id, title: name, cover: picture } = piece
  return { type: POST_KINDS[kind], id, name, picture, learners: readsOf(world, piece) }
}

/** A homework's post has its id plus this, so that seeded addresses stay the same. */
const POST_IDS = 100_000

/** The older reframe form is handed in as homework too, and that completes it. */
export function handIn(world: World, study: Study, step: Step, words: Pick<Post, 'content'> & Partial<Post>): Homework {
  const { student, content } = step
  const id = study.id()
  const post = publishPost(world, {
    postId: id + POST_IDS,
    userId: student.userId,
    forumId: FORUM.HOMEWORK,
    about: aboutOf(world, content),
    ...words,
  })
  const time = post.written
  const homework = { id, student, content, time, post, reviewed: false, fish: [] }
  study.homework.push(homework)
  study.drafts.delete(placeOf(step))
  if (content.type === 'REFRAME_TRAINING') complete(study, step, time)
  else award(study.ledger, student, { type: 'homework', source: content.id, description: content.title, time })
  return homework
}

/** A coach comments on a homework. */
export function review(
  world: World,
  study: Study,
  homework: Homework,
  coach: Student,
  words: string,
  time = world.now(),
) {
  const earning = { source: homework.id, description: homework.content.title, time }
  addComment(world, homework.post, { userId: coach.userId, content: words, written: time })
  homework.reviewed = true
  award(study.ledger, homework.student, { ...earning, type: 'reviewed' })
  award(study.ledger, coach, { ...earning, type: 'review' })
}

export function giveFish(study: Study, homework: Homework, from: Student, count: number, time: number) {
  homework.fish.push({ from, count })
  award(study.ledger, homework.student, {
    type: 'fish',
    source: study.id(),
    description: `来自${from.name}`,
    time,
    times: count,
  })
}
export const fishOf = ({ fish }: Homework) => sumOf(fish, ({ count }) => count)
