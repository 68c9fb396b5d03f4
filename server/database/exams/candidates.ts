import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { registerCertificateAwarder } from '../circle/certificates'
import { registerTableWithOrders } from '../payment/orders'
import { createCandidate, type Candidate } from './candidateRecord'
import { createSeedCandidates, seedExamCertificates, seedExamOrders } from './candidateSeeds'
import { awardExamCertificate } from './examCertificate'

/** The users who take exams, by user id. */
const getCandidates = defineTable((db) => {
  seedExamOrders(db)
  seedExamCertificates(db)
  return createSeedCandidates(db)
})
// The seed data of this table includes orders and certificates. These two calls make the server load the table before
// it reads the orders or the certificates of a user.
registerTableWithOrders(getCandidates)
registerCertificateAwarder(getCandidates)

export const getCandidate = (db: Database, userId: number): Candidate =>
  getOrCreate(getCandidates(db), userId, createCandidate)

export function claimExamCertificate(db: Database, userId: number) {
  getCandidate(db, userId).hasClaimedCertificate = true
  awardExamCertificate(db, userId, db.now())
}
