import type { ZarvicContent, ZarvicLearningDay, ZarvicSubject } from '@/apis/records/programme'
import { chinaTime, DAY, HOUR, midnightBefore } from '../core/time'
import { attend, attendContent, deny } from './access'
import { books } from '../world/programme/books'
import { meetings } from '../world/programme/exercises'
import { pieceWith, subjects, type Content, type Day } from '../world/programme/periods'
import {
  begin,
  complete,
  handedAt,
  homeworkStatusOf,
  placeOf,
  statusOf,
  type Listened,
  type Step,
} from '../world/programme/study'
import { family, refuse, type Call, type Said } from '../core/family'
import type { World } from '../core/world'
import { listening } from '../world/lessons/listening'
import { studentIn, type Student } from '../world/practice/runs'

/** The overview of a period, and how its contents get done. */

const iso = (time: number) => `${chinaTime(time).replace(' ', 'T')}+08:00`

function configOf({ origin }: Call, { type, resourceId, openAt }: Content) {
  if (type === 'COURSE') {
    const { cover, expert } = pieceWith(resourceId)!
    return { coverUrl: origin + cover, speaker: expert.name }
  }
  if (type !== 'LIVE_REMINDER') return {}
  return {
    coverUrl: `${origin}/static/cover/${meetings[resourceId].topic}-2.png`,
    speaker: '林老师',
    endAt: iso(openAt + 1.5 * HOUR),
    learningAddress: '本班学习群 · 群公告里的会议入口',
  }
}

function contentRow(call: Call, student: Student, content: Content): Said<ZarvicContent> {
  const study = books(call.world)
  const { id, type, resourceType, resourceId, homework } = content
  return {
    id,
    type,
    resourceType,
    resourceId,
    legacyScheduleId: content.dayId,
    resourceName: content.title,
    resourceConfig: configOf(call, content),
    openAt: iso(content.openAt),
    completionStatus: statusOf(study, { student, content }),
    homeworkEnabled: homework,
    homeworkStatus: homework ? homeworkStatusOf(study, { student, content }) : undefined,
  }
}

function dayRow(call: Call, student: Student, day: Day): Said<ZarvicLearningDay> {
  const subject = subjects.find(({ id }) => id === day.subjectId)
  const contents = day.contents.map((content) => contentRow(call, student, content))
  // Nobody checks who attends a meeting, so only its homework is a task.
  const tasks = contents.flatMap(({ type, completionStatus, homeworkStatus }) => [
    ...(type === 'LIVE_REMINDER' ? [] : [completionStatus]),
    ...(homeworkStatus ? [homeworkStatus] : []),
  ])
  const done = tasks.every((status) => status === 'COMPLETED' || status === 'SUBMITTED' || status === 'COMMENTED')
  const begun = tasks.some((status) => status !== 'NOT_STARTED' && status !== 'NOT_SUBMITTED')
  const progress = !begun ? 'AVAILABLE' : done ? 'COMPLETED' : 'IN_PROGRESS'
  return {
    id: day.id,
    date: chinaTime(day.starts).slice(0, 10),
    learningDayNumber: day.number,
    subjectId: day.subjectId,
    subjectName: subject?.name,
    subjectGrowthDescription: subject?.growthDescription,
    status: day.starts > call.world.now() ? 'LOCKED' : progress,
    noPendingTasks: done,
    contents,
  }
}

function subjectRow(subject: (typeof subjects)[number], all: Said<ZarvicLearningDay>[]): Said<ZarvicSubject> {
  const days = all.filter(({ subjectId }) => subjectId === subject.id)
  const done = days.every(({ status }) => status === 'COMPLETED')
  const begun = days.some(({ status }) => status === 'COMPLETED' || status === 'IN_PROGRESS')
  const status = !days.length ? 'EMPTY' : done ? 'COMPLETED' : begun ? 'IN_PROGRESS' : 'AVAILABLE'
  return { ...subject, status, learningDays: days.map(({ id }) => ({ id })) }
}

/** The share of a recording that has to be heard. */
const REQUIRED_SHARE = 0.9
/** Players go up to twice as fast as the clock. */
const TOP_SPEED = 2

const soundOf = ({ type, resourceId }: Content) => (type === 'COURSE' && pieceWith(resourceId)?.seconds) || 0

function heardOf(world: World, step: Step) {
  const requiredSeconds = Math.floor(soundOf(step.content) * REQUIRED_SHARE)
  const listenedSeconds = books(world).listened.get(placeOf(step))?.seconds.size ?? 0
  return { requiredSeconds, listenedSeconds, completed: listenedSeconds >= requiredSeconds }
}

/** What lies between two reports was heard, as far as there was time for it: a drag to the end finishes nothing. */
function hear(listened: Listened, position: number, time: number, state: string) {
  const from = listened.playing
  if (from && state !== 'START') {
    const until = Math.min(position, from.position + ((time - from.time) / 1000) * TOP_SPEED + 1)
    for (let second = Math.floor(from.position); second < until; second++) listened.seconds.add(second)
  }
  listened.playing = state === 'START' || state === 'PLAYING' ? { position, time } : undefined
}

function finishLesson(world: World, step: Step) {
  const { student, content } = step
  const watched = () =>
    listening(world).classes.some(
      (one) => one.studentId === student.id && one.courseId === content.resourceId && one.whole,
    )
  if (content.resourceType === 'VIDEO' ? !watched() : !heardOf(world, step).completed) deny('ZV_MEDIA_NOT_COMPLETED')
  complete(books(world), step, world.now())
}

export default family({
  getZarvicLearningOverview: (call) => {
    const { period, student } = attend(call)
    const { run, days } = period
    const now = call.world.now()
    const learningDays = days.map((day) => dayRow(call, student, day))
    const next = days.find(({ starts }) => starts > now)
    return {
      activityId: run.id,
      studentId: student.id,
      strategyId: run.strategyId,
      deliveryMode: run.deliveryMode,
      periodName: run.name,
      currentLearningDayId: days.find(({ starts }) => starts <= now && now < starts + DAY)?.id,
      nextLearningDayAt: next && iso(next.contents[0]?.openAt ?? next.starts),
      subjects: subjects.map((subject) => subjectRow(subject, learningDays)),
      learningDays,
    }
  },

  onlinePracticeSignIn: ({ world, me, fields }) => {
    const { id } = studentIn(world, Number(fields.activityId), me().userId) ?? refuse(1, '您还不是本期学员')
    const { signIns } = books(world)
    signIns.set(id, (signIns.get(id) ?? new Set<number>()).add(midnightBefore(world.now())))
  },

  updateZarvicContentProgress: (call) => {
    const { world, fields } = call
    const step = attendContent(call, call.rest)
    const study = books(world)
    if (fields.completionStatus === 'IN_PROGRESS') return begin(study, step)
    if (fields.completionStatus !== 'COMPLETED') return deny('ZV_REQUEST_INVALID')
    if (step.content.resourceType === 'IMG_TEXT') return finishLesson(world, step)
    // Everything else is completed by the server itself, when the work arrives.
    return handedAt(study.surveys, step) ? complete(study, step, world.now()) : deny('ZV_PROGRESS_NOT_ALLOWED')
  },

  recordZarvicMediaProgress: (call) => {
    const { world, fields } = call
    const step = attendContent(call, call.rest)
    const length = soundOf(step.content) || deny('ZV_MEDIA_DURATION_MISSING')
    const position = Number(fields.positionSeconds)
    if (!(position >= 0)) deny('ZV_REQUEST_INVALID')
    const { listened } = books(world)
    const mine = listened.get(placeOf(step)) ?? { seconds: new Set() }
    listened.set(placeOf(step), mine)
    if (fields.playbackState !== 'STATUS') hear(mine, Math.min(position, length), world.now(), fields.playbackState)
    return heardOf(world, step)
  },

  saveFullStudy: (call) => {
    const { zarvicContentId, courseId } = call.fields
    const fits = ({ type, resourceId }: Content) => type === 'COURSE' && resourceId === Number(courseId)
    finishLesson(call.world, attendContent(call, zarvicContentId, fits))
  },
})
