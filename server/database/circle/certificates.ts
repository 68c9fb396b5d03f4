/** The certificates of the mock server's users. Other features award them for their classes and exams. */

import type { Certificate } from '../../../src/apis/records/awards'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { DAY } from '../../core/time'
import { getSeedUser } from '../../core/users'

/**
 * A certificate that a user has been awarded. Only the "parenting license" of the class programme has the inherited
 * fields, with which the app opens the page of the license.
 */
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

const DEFAULT_PICTURE = '/static/diploma/certificate.png'

const getCertificatesByUser = defineTable(
  (db) => new Map([[getSeedUser(db, 'main').userId, createSeedCertificates(db)]]),
)

function createSeedCertificates(db: Database): AwardedCertificate[] {
  const createCertificate = (title: string, activityName: string, daysAgo: number, { isClaimed = true } = {}) => {
    const awardedAt = db.now() - daysAgo * DAY
    const claimedAt = isClaimed ? awardedAt : undefined
    return { id: db.createId(), title, activityName, picture: DEFAULT_PICTURE, awardedAt, claimedAt }
  }
  return [
    createCertificate('优秀学员', '亲子沟通实战班 第3期', 6, { isClaimed: false }),
    createCertificate('结业证书', '儿童睡眠实战班 第8期', 75),
    createCertificate('全勤学员', '家庭营养实战班 第5期', 210),
  ]
}

// Reading

/** Returns the certificates that the user has been awarded so far, the newest first. */
export const getAwardedCertificates = (db: Database, userId: number): AwardedCertificate[] =>
  getOrCreate(getCertificatesByUser(db), userId, () => [])

type AwardCertificates = (db: Database, userId: number) => void
const certificateAwarders: AwardCertificates[] = []

/**
 * Registers a function that awards the certificates which a user has earned since the function's last call. It runs
 * before somebody looks at the user's certificates.
 */
export function registerCertificateAwarder(awardCertificates: AwardCertificates) {
  certificateAwarders.push(awardCertificates)
}

/**
 * Awards the certificates that the user has earned in the meantime, and returns all of them. Functions that award
 * certificates use `getAwardedCertificates` instead, because this one calls them.
 */
export function awardAndGetCertificates(db: Database, userId: number): AwardedCertificate[] {
  for (const awardCertificates of certificateAwarders) awardCertificates(db, userId)
  return getAwardedCertificates(db, userId)
}

/** Searches the certificates of all users, because every user may see them. */
export function findCertificate(db: Database, certificateId: number): AwardedCertificate | undefined {
  const allCertificates = [...getCertificatesByUser(db).values()].flat()
  return allCertificates.find(({ id }) => id === certificateId)
}

// Changing

type NewCertificate = Pick<AwardedCertificate, 'title' | 'activityName'> & Partial<AwardedCertificate>

/**
 * Awards a certificate, unless the user already has one with this title and activity. The user still has to claim it,
 * unless `claimedAt` is given.
 */
export function awardCertificate(db: Database, userId: number, fields: NewCertificate): AwardedCertificate {
  const certificates = getAwardedCertificates(db, userId)
  const existingCertificate = certificates.find(
    ({ title, activityName }) => title === fields.title && activityName === fields.activityName,
  )
  if (existingCertificate) return existingCertificate
  const certificate: AwardedCertificate = {
    id: db.createId(),
    picture: DEFAULT_PICTURE,
    awardedAt: db.now(),
    ...fields,
  }
  // Of several certificates with the same time, the last one comes first.
  certificates.unshift(certificate)
  certificates.sort((a, b) => b.awardedAt - a.awardedAt)
  return certificate
}

export function claimCertificate(db: Database, certificate: AwardedCertificate) {
  certificate.claimedAt ??= db.now()
}

export function removeCertificate(db: Database, userId: number, removedCertificate: AwardedCertificate) {
  const remainingCertificates = getAwardedCertificates(db, userId).filter(
    (certificate) => certificate !== removedCertificate,
  )
  getCertificatesByUser(db).set(userId, remainingCertificates)
}
