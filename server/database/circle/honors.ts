/**
 * The medals and certificates of all users. Users get medals for studying and for taking part in events. Other features
 * award certificates for their classes and exams.
 */

import type { Certificate } from '../../../src/apis/records/awards'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { DAY } from '../../core/time'
import { getSeedUser } from '../../core/users'

/** The keys say what is counted. A user has reached a level once the count is as high as its number in `levels`. */
const STUDY_MEDALS = {
  lessons: { title: '好学之星', picture: '/static/medal/study.png', levels: [5, 20, 50] },
  homework: { title: '作业达人', picture: '/static/medal/homework.png', levels: [1, 10, 30] },
  /** Days in a row on which the user has studied. */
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

/** The inherited fields are only for the license of the class programme: see `Certificate`. */
export interface AwardedCertificate extends Pick<Certificate, 'activityId' | 'strategyId' | 'deliveryMode'> {
  id: number
  title: string
  /** The class or exam for which the user got the certificate. */
  activityName: string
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
  const createCertificate = (title: string, activityName: string, daysAgo: number, { isClaimed = true } = {}) => {
    const awardedAt = db.now() - daysAgo * DAY
    const claimedAt = isClaimed ? awardedAt : undefined
    return { id: db.createId(), title, activityName, picture: CERTIFICATE_PICTURE, awardedAt, claimedAt }
  }
  return {
    progress: { lessons: 36, homework: 30, days: 12 },
    souvenirs: [
      { title: '春日共读', picture: '/static/medal/book.png', year: thisYear },
      { title: '早睡二十一天', picture: '/static/medal/calm.png', year: thisYear },
      { title: '初次见面', picture: '/static/medal/grow.png', year: thisYear - 1 },
    ],
    certificates: [
      createCertificate('优秀学员', '亲子沟通实战班 第3期', 6, { isClaimed: false }),
      createCertificate('结业证书', '儿童睡眠实战班 第8期', 75),
      createCertificate('全勤学员', '家庭营养实战班 第5期', 210),
    ],
  }
}

/** Certificates that the user has earned since the last call of `awardDueCertificates` are missing. */
export const getHonors = (db: Database, userId: number): Honors =>
  getOrCreate(getHonorsByUser(db), userId, () => ({ progress: {}, souvenirs: [], certificates: [] }))

// Medals

/** A negative `amount` takes progress back, for example after the user has deleted homework. */
export function addMedalProgress(db: Database, userId: number, kind: MedalKind, amount = 1) {
  const { progress } = getHonors(db, userId)
  progress[kind] = Math.max(0, (progress[kind] ?? 0) + amount)
}

export interface StudyMedalState {
  title: string
  picture: string
  /** What each level requires. */
  levels: number[]
  progress: number
  /** The level that the user has reached, from 1. With 0, the user doesn't have the medal yet. */
  reachedLevel: number
}

/** Returns all study medals, including those that the user doesn't have yet. */
export function getStudyMedals(db: Database, userId: number): StudyMedalState[] {
  const honors = getHonors(db, userId)
  return (Object.keys(STUDY_MEDALS) as MedalKind[]).map((kind) => {
    const medal = STUDY_MEDALS[kind]
    const progress = honors.progress[kind] ?? 0
    const reachedLevels = medal.levels.filter((requiredProgress) => progress >= requiredProgress)
    return { ...medal, progress, reachedLevel: reachedLevels.length }
  })
}

// Certificates

type CertificateAwarder = (db: Database, userId: number) => void
const certificateAwarders: CertificateAwarder[] = []
/** Registers a function that awards the certificates which a user has earned since the function's last call. */
export function registerCertificateAwarder(awarder: CertificateAwarder) {
  certificateAwarders.push(awarder)
}

/** Endpoints call this before they send a user's honors. */
export function awardDueCertificates(db: Database, userId: number) {
  for (const awardCertificates of certificateAwarders) awardCertificates(db, userId)
}

/**
 * Awards a certificate, unless the user already has one with this title and activity. The user still has to claim it,
 * unless `claimedAt` is given.
 */
export function awardCertificate(
  db: Database,
  userId: number,
  fields: Pick<AwardedCertificate, 'title' | 'activityName'> & Partial<AwardedCertificate>,
): AwardedCertificate {
  const { certificates } = getHonors(db, userId)
  const existingCertificate = certificates.find(
    ({ title, activityName }) => title === fields.title && activityName === fields.activityName,
  )
  if (existingCertificate) return existingCertificate
  const certificate: AwardedCertificate = {
    id: db.createId(),
    picture: CERTIFICATE_PICTURE,
    awardedAt: db.now(),
    ...fields,
  }
  // Of several certificates with the same time, the last one comes first.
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
