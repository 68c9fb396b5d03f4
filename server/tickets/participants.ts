/** Checks the people who take part in a practical class: the holder of the ticket, and the child whom they bring. */

import { ORDER_ERROR } from '../../src/apis/records/classSignUp'
import { validateIdCard } from '../../src/utils/identity'
import type { CodeOf } from '../../src/utils/codes'
import type { Database } from '../core/database'
import { throwRejection, type Call } from '../core/endpoints'
import { getPaidTickets, isValidTicket, type Child } from '../database/tickets/classTickets'
import { GRADES } from '../database/tickets/offers'
import { isKnownUnderOtherName, type Identity } from '../database/training/identities'

/** Returns the child in a request, which the API calls a companion. Rejects the request if a detail is missing. */
export function readChild({ companionName: name, companionIdCard: idCard, companionGradeId }: Call['fields']): Child {
  const grade = GRADES.find(({ id }) => id === Number(companionGradeId))
  if (!name || !idCard || !grade) return throwRejection('请完善孩子信息')
  return { name, idCard, gradeId: grade.id }
}

/** Whether the identity number is correct, and isn't known to belong to another name. */
export function isIdentityValid(db: Database, person: Identity): boolean {
  const isWellFormed = Boolean(person.name) && validateIdCard(person.idCard ?? '')
  return isWellFormed && !isKnownUnderOtherName(db, person)
}

/** Returns an error if these people can't sign up for the class. */
export function getIdentityError(
  { db, requireUser }: Call,
  strategyId: number,
  holder: Identity,
  child?: Child,
): CodeOf<typeof ORDER_ERROR> | undefined {
  if (!isIdentityValid(db, holder)) return ORDER_ERROR.IDENTITY_MISMATCH
  const { userId } = requireUser()
  const ticketsOfOthers = getPaidTickets(db).filter(
    (ticket) => ticket.order.productId === strategyId && ticket.order.userId !== userId && isValidTicket(db, ticket),
  )
  if (ticketsOfOthers.some(({ idCard }) => idCard === holder.idCard)) return ORDER_ERROR.IDENTITY_USED
  if (child && !isIdentityValid(db, child)) return ORDER_ERROR.CHILD_IDENTITY_MISMATCH
  return undefined
}
