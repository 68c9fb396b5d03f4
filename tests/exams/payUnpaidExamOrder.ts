import type { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { findUnpaidExamOrder } from '../../server/database/exams/registrations'
import { payOrder } from '../../server/database/payment/orders'

/** Pays the user's unpaid order on the mock server. */
export function payUnpaidExamOrder(db: Database, user: SeedUserKey) {
  const { userId } = getSeedUser(db, user)
  payOrder(db, findUnpaidExamOrder(db, userId)!)
}
