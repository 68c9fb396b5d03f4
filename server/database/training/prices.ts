/**
 * What users pay for trainings, in cents. Some trainings are cheaper for alumni, who are users that have attended a
 * practical class.
 */

import type { Database } from '../../core/database'
import { findStudentByUser, getActivityEnd, getPracticeRecords } from '../practice/activities'
import type { TrainingTicket } from './tickets'
import type { Prices } from './trainings'

/** Whether a user has attended a practical class. `userId` is missing for a companion without an account. */
export function isAlumnus(db: Database, userId: number | undefined): boolean {
  const pastActivities = getPracticeRecords(db).activities.filter((activity) => getActivityEnd(activity) < db.now())
  return pastActivities.some(({ id }) => findStudentByUser(db, id, userId))
}

export const getPriceForUser = (db: Database, userId: number | undefined, { price, alumniPrice = price }: Prices) =>
  isAlumnus(db, userId) ? alumniPrice : price

/** Returns what the user has paid for the ticket and for the cheaper tickets that it has replaced. */
export const getPaidCents = ({ price, replacedTicket }: TrainingTicket): number =>
  price + (replacedTicket ? getPaidCents(replacedTicket) : 0)
