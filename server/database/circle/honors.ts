import type { Certificate } from '@/apis/records/awards'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { DAY } from '../../core/time'
import { getSeedUser } from '../../core/users'

/** The medals and certificates of all users. Subjects with lessons award them. */

/** A user reaches the next level of a medal when the progress has reached the next number in `levels`. */
const STUDY_MEDALS = {
  lessons: { title: '好学之星', picture: '/static/medal/study.png', levels: [5, 20, 50] },
  homework: { title: '作业达人', picture: '/static/medal/homework.png', levels: [1, 10, 30] },
  days: { title: '持之以恒', picture: '/static/medal/calendar.png', levels: [7, 21, 100] },
  sharing: { title: '分享使者', picture: '/static/medal/love.png', levels: [1, 5, 15] },
  classes: { title: '圆满结业', picture: '/static/medal/trophy.png', levels: [1, 3, 6] },
}
type MedalKind = keyof typeof STUDY_MEDALS

/** A medal without levels, for taking part in an event. */
interface SouvenirMedal {
  title: string
  picture: string
  year: number
}

export interface AwardedCertificate extends Pick<Certificate, 'activityId' | 'strategyId' | 'deliveryMode'> {
  id: number
  title: string
  /** The name of the class or exam for which the user got the certificate. */
  activity: string
  /** The app shows the picture only after the user has claimed the certificate. */
  picture: string
  awardedAt: number
  /** Missing until the user has claimed the certificate. */
  claimedAt?: number
}

interface Honors {
  /** What the user has done so far for each medal, such as the number of lessons. */
  progress: Partial<Record<MedalKind, number>>
  souvenirs: SouvenirMedal[]
  /** The newest certificate comes first. */
  certificates: AwardedCertificate[]
}

const CERTIFICATE_PICTURE = '/static/diploma/certificate.png'

const getHonorsByUser = defineTable((db) => new Map([[getSeedUser(db, 'main').userId, createSeedHonors(db)]]))

function createSeedHonors(db: Database): Honors {
  const thisYear = new Date(db.now()).getFullYear()
  const daysAgo = (days: number) => db.now() - days * DAY
  const createCertificate = (title: string, activity: string, awardedAt: number, claimedAt?: number) => ({
    id: db.createId(),
    title,
    activity,
    picture: CERTIFICATE_PICTURE,
    awardedAt,
    claimedAt,
  })
  return {
    progress: { lessons: 36, homework: 30, days: 12 },
    souvenirs: [
      { title: '春日共读', picture: '/static/medal/book.png', year: thisYear },
      { title: '早睡二十一天', picture: '/static/medal/calm.png', year: thisYear },
      { title: '初次见面', picture: '/static/medal/grow.png', year: thisYear - 1 },
    ],
    certificates: [
      createCertificate('优秀学员', '亲子沟通实战班 第3期', daysAgo(6)),
      createCertificate('结业证书', '儿童睡眠实战班 第8期', daysAgo(75), daysAgo(75)),
      createCertificate('全勤学员', '家庭营养实战班 第5期', daysAgo(210), daysAgo(210)),
    ],
  }
}

/**
 * Returns the honors that are stored. `loadHonors` also awards the certificates that the user has earned in the
 * meantime.
 */
export const getHonors = (db: Database, userId: number): Honors =>
  getOrCreate(getHonorsByUser(db), userId, () => ({ progress: {}, souvenirs: [], certificates: [] }))

type AwardDueCertificates = (db: Database, userId: number) => void
const awarders: AwardDueCertificates[] = []
/**
 * Registers a function that runs whenever the app loads a user's honors. The function awards the certificates that the
 * user has earned since the last time.
 */
export function beforeLoadingHonors(awardDueCertificates: AwardDueCertificates) {
  awarders.push(awardDueCertificates)
}

export function loadHonors(db: Database, userId: number): Honors {
  for (const awardDueCertificates of awarders) awardDueCertificates(db, userId)
  return getHonors(db, userId)
}

// Medals

export function addMedalProgress(db: Database, userId: number, kind: MedalKind, amount = 1) {
  const { progress } = getHonors(db, userId)
  progress[kind] = Math.max(0, (progress[kind] ?? 0) + amount)
}

/** All study medals, with the user's progress and level. Level 0 means that the user doesn't have the medal yet. */
export function getStudyMedals(db: Database, userId: number) {
  const honors = getHonors(db, userId)
  return (Object.keys(STUDY_MEDALS) as MedalKind[]).map((kind) => {
    const medal = STUDY_MEDALS[kind]
    const progress = honors.progress[kind] ?? 0
    const reachedLevels = medal.levels.filter((requiredProgress) => progress >= requiredProgress)
    return { ...medal, progress, level: reachedLevels.length }
  })
}

// Certificates

/**
 * Awards a certificate, unless the user already has one with this title and activity. The user still has to claim it,
 * unless `claimedAt` is given.
 */
export function awardCertificate(
  db: Database,
  userId: number,
  fields: Pick<AwardedCertificate, 'title' | 'activity'> & Partial<AwardedCertificate>,
): AwardedCertificate {
  const { certificates } = getHonors(db, userId)
  const existing = certificates.find(({ title, activity }) => title === fields.title && activity === fields.activity)
  if (existing) return existing
  const certificate: AwardedCertificate = {
    id: db.createId(),
    picture: CERTIFICATE_PICTURE,
    awardedAt: db.now(),
    ...fields,
  }
  certificates.unshift(certificate)
  certificates.sort((a, b) => b.awardedAt - a.awardedAt)
  return certificate
}

/** Searches the certificates of all users, because every user may see them. */
export function findCertificate(db: Database, certificateId: number): AwardedCertificate | undefined {
  const allCertificates = [...getHonorsByUser(db).values()].flatMap(({ certificates }) => certificates)
  return allCertificates.find(({ id }) => id === certificateId)
}

export function claimCertificate(db: Database, certificate: AwardedCertificate) {
  certificate.claimedAt ??= db.now()
}
