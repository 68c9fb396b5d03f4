import type { Certificate } from '@/apis/records/circle'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { DAY } from '../../core/time'
import { users } from '../../core/users'

/** The medals and certificates of all users. Subjects with lessons award them. */

/** `levels` has the progress at which a user reaches each level. */
const STUDY_MEDALS = {
  lessons: { title: '好学之星', picture: '/static/medal/study.png', levels: [5, 20, 50] },
  homework: { title: '作业达人', picture: '/static/medal/homework.png', levels: [1, 10, 30] },
  days: { title: '持之以恒', picture: '/static/medal/calendar.png', levels: [7, 21, 100] },
  sharing: { title: '分享使者', picture: '/static/medal/love.png', levels: [1, 5, 15] },
  classes: { title: '圆满结业', picture: '/static/medal/trophy.png', levels: [1, 3, 6] },
}
type MedalKind = keyof typeof STUDY_MEDALS

/** A medal for an event, without levels. */
interface Souvenir {
  title: string
  picture: string
  year: number
}

export interface AwardedCertificate extends Pick<Certificate, 'activityId' | 'strategyId' | 'deliveryMode'> {
  id: number
  title: string
  /** The class or exam that it is for. */
  activity: string
  /** The app only shows it after the user has claimed the certificate. */
  picture: string
  awarded: number
  claimed?: number
}

interface Honours {
  progress: Partial<Record<MedalKind, number>>
  souvenirs: Souvenir[]
  /** The newest first. */
  certificates: AwardedCertificate[]
}

const CERTIFICATE_PICTURE = '/static/diploma/certificate.png'

const honours = defineTable((db) => new Map([[users(db).all[0].userId, createSeeds(db)]]))

function createSeeds(db: Database): Honours {
  const thisYear = new Date(db.now()).getFullYear()
  const createCertificate = (
    title: string,
    activity: string,
    daysAgo: number,
    isClaimed = true,
  ): AwardedCertificate => {
    const awarded = db.now() - daysAgo * DAY
    const claimed = isClaimed ? awarded : undefined
    return { id: db.createId(), title, activity, picture: CERTIFICATE_PICTURE, awarded, claimed }
  }
  return {
    progress: { lessons: 36, homework: 30, days: 12 },
    souvenirs: [
      { title: '春日共读', picture: '/static/medal/book.png', year: thisYear },
      { title: '早睡二十一天', picture: '/static/medal/calm.png', year: thisYear },
      { title: '初次见面', picture: '/static/medal/grow.png', year: thisYear - 1 },
    ],
    certificates: [
      createCertificate('优秀学员', '亲子沟通实战班 第3期', 6, false),
      createCertificate('结业证书', '儿童睡眠实战班 第8期', 75),
      createCertificate('全勤学员', '家庭营养实战班 第5期', 210),
    ],
  }
}

export const getHonours = (db: Database, userId: number): Honours =>
  getOrCreate(honours(db), userId, () => ({ progress: {}, souvenirs: [], certificates: [] }))

type AwardListener = (db: Database, userId: number) => void
const awardListeners: AwardListener[] = []
/** Runs `listener` before the app loads a user's honours. It awards certificates that have become due since. */
export const beforeShowingHonours = (listener: AwardListener) => void awardListeners.push(listener)

export function getUpdatedHonours(db: Database, userId: number): Honours {
  for (const awardDueCertificates of awardListeners) awardDueCertificates(db, userId)
  return getHonours(db, userId)
}

// Medals

export function advanceMedal(db: Database, userId: number, kind: MedalKind, amount = 1) {
  const { progress } = getHonours(db, userId)
  progress[kind] = Math.max(0, (progress[kind] ?? 0) + amount)
}

/** All study medals, with the user's progress and level. Level 0 means that the user doesn't have the medal yet. */
export function getStudyMedals(db: Database, userId: number) {
  const { progress } = getHonours(db, userId)
  return (Object.keys(STUDY_MEDALS) as MedalKind[]).map((kind) => {
    const medal = STUDY_MEDALS[kind]
    const done = progress[kind] ?? 0
    return { ...medal, done, level: medal.levels.filter((requiredProgress) => done >= requiredProgress).length }
  })
}

// Certificates

/** Awards a certificate, unless the user has it already. The user has to claim it, unless `claimed` is given. */
export function awardCertificate(
  db: Database,
  userId: number,
  fields: Pick<AwardedCertificate, 'title' | 'activity'> & Partial<AwardedCertificate>,
): AwardedCertificate {
  const { certificates } = getHonours(db, userId)
  const existing = certificates.find(({ title, activity }) => title === fields.title && activity === fields.activity)
  if (existing) return existing
  const certificate = { id: db.createId(), picture: CERTIFICATE_PICTURE, awarded: db.now(), ...fields }
  certificates.unshift(certificate)
  certificates.sort((a, b) => b.awarded - a.awarded)
  return certificate
}

/** Finds the certificate of any user, because everybody can see them all. */
export const findCertificate = (db: Database, certificateId: number) =>
  [...honours(db).values()].flatMap(({ certificates }) => certificates).find(({ id }) => id === certificateId)

export function claimCertificate(db: Database, certificate: AwardedCertificate) {
  certificate.claimed ??= db.now()
}
