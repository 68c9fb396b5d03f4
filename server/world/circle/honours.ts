import type { Certificate } from '@/apis/records/circle'
import { members } from '../../core/members'
import { keptIn } from '../../core/rows'
import { DAY } from '../../core/time'
import { slice, type World } from '../../core/world'

/** Medals and certificates. The subjects that teach award them; the circle and the wall of fame show them. */

/** Each with the progress that its levels ask for. */
const STUDY_MEDALS = {
  lessons: { title: '好学之星', picture: '/static/medal/study.png', levels: [5, 20, 50] },
  homework: { title: '作业达人', picture: '/static/medal/homework.png', levels: [1, 10, 30] },
  days: { title: '持之以恒', picture: '/static/medal/calendar.png', levels: [7, 21, 100] },
  sharing: { title: '分享使者', picture: '/static/medal/love.png', levels: [1, 5, 15] },
  classes: { title: '圆满结业', picture: '/static/medal/trophy.png', levels: [1, 3, 6] },
}
type MedalKind = keyof typeof STUDY_MEDALS

interface Souvenir {
  title: string
  picture: string
  year: number
}

export interface Diploma extends Pick<Certificate, 'activityId' | 'strategyId' | 'deliveryMode'> {
  id: number
  title: string
  /** The class or exam that it is for. */
  activity: string
  /** Shown once it is claimed. */
  picture: string
  awarded: number
  claimed?: number
}

interface Honours {
  progress: Partial<Record<MedalKind, number>>
  souvenirs: Souvenir[]
  /** The newest first. */
  certificates: Diploma[]
}

const CERTIFICATE = '/static/diploma/certificate.png'
const yearOf = (time: number) => new Date(time).getFullYear()

function firstMembers(world: World): Honours {
  const year = yearOf(world.now())
  const diploma = (title: string, activity: string, days: number, claimed = true): Diploma => {
    const awarded = world.now() - days * DAY
    return { id: world.id(), title, activity, picture: CERTIFICATE, awarded, claimed: claimed ? awarded : undefined }
  }
  return {
    progress: { lessons: 36, homework: 30, days: 12 },
    souvenirs: [
      { title: '春日共读', picture: '/static/medal/book.png', year },
      { title: '早睡二十一天', picture: '/static/medal/calm.png', year },
      { title: '初次见面', picture: '/static/medal/grow.png', year: year - 1 },
    ],
    certificates: [
      diploma('优秀学员', '亲子沟通实战班 第3期', 6, false),
      diploma('结业证书', '儿童睡眠实战班 第8期', 75),
      diploma('全勤学员', '家庭营养实战班 第5期', 210),
    ],
  }
}

const honours = slice((world) => new Map([[members(world).all[0].userId, firstMembers(world)]]))

export function honoursOf(world: World, userId: number): Honours {
  return keptIn(honours(world), userId, () => ({ progress: {}, souvenirs: [], certificates: [] }))
}

type Awarding = (world: World, userId: number) => void
const awarding: Awarding[] = []
/** For certificates that follow from another subject's rows: it awards what is due. */
export const beforeShowingHonours = (run: Awarding) => void awarding.push(run)

export function honoursToShow(world: World, userId: number): Honours {
  for (const run of awarding) run(world, userId)
  return honoursOf(world, userId)
}

export function advanceMedal(world: World, userId: number, kind: MedalKind, by = 1) {
  const { progress } = honoursOf(world, userId)
  progress[kind] = Math.max(0, (progress[kind] ?? 0) + by)
}

/** All study medals with the level that a member has reached, 0 for none. */
export function studyMedalsOf(world: World, userId: number) {
  const { progress } = honoursOf(world, userId)
  return (Object.keys(STUDY_MEDALS) as MedalKind[]).map((kind) => {
    const done = progress[kind] ?? 0
    return { ...STUDY_MEDALS[kind], done, level: STUDY_MEDALS[kind].levels.filter((norm) => done >= norm).length }
  })
}

/** Once for each title and activity; it waits to be claimed, unless `claimed` is given. */
export function awardCertificate(
  world: World,
  userId: number,
  what: Pick<Diploma, 'title' | 'activity'> & Partial<Diploma>,
): Diploma {
  const { certificates } = honoursOf(world, userId)
  const known = certificates.find(({ title, activity }) => title === what.title && activity === what.activity)
  if (known) return known
  const diploma = { id: world.id(), picture: CERTIFICATE, awarded: world.now(), ...what }
  certificates.unshift(diploma)
  certificates.sort((a, b) => b.awarded - a.awarded)
  return diploma
}

/** Whoever holds it: certificates are on show in the circle. */
export const certificateOf = (world: World, id: number) =>
  [...honours(world).values()].flatMap(({ certificates }) => certificates).find((one) => one.id === id)

export function claimCertificate(world: World, diploma: Diploma) {
  diploma.claimed ??= world.now()
}
