import { users, getSeedUser } from '../../core/users'
import { defineTable, type Database } from '../../core/database'
import { onOrderPaid, type Order } from '../payment/orders'

/** A legal name and an identity number that belong together. */
export interface Identity {
  name: string
  idCard: string
}

/** The weights of the digits in the check character of an identity number. */
const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]

/** Completes the seventeen digits of an identity number. */
export function addCheckCharacter(digits: string): string {
  const checksum = WEIGHTS.reduce((sum, weight, index) => sum + weight * Number(digits[index]), 0)
  return digits + '10X98765432'[checksum % 11]
}

/** By the index of the user. Those without a name have never signed up for anything. */
const NAMES = ['陆晓雯', '陈志远', '', '', '周桂兰', '许向阳', '沐清', '林慧', '唐悦', '海建国', '安然', '程小橙']
const MALE_USERS = [1, 9]

/** By `userId`. */
const identities = defineTable((db) => {
  const knownIdentities = new Map<number, Identity>()
  users(db).all.forEach(({ userId }, index) => {
    const name = NAMES[index]
    if (!name) return
    const sexDigit = MALE_USERS.includes(index) ? 1 : 2
    const digits = `330106${1980 + index}0${(index % 9) + 1}1802${sexDigit}`
    knownIdentities.set(userId, { name, idCard: addCheckCharacter(digits) })
  })
  // The number of a passport.
  knownIdentities.set(getSeedUser(db, 'singapore').userId, { name: '陈美玲', idCard: 'K1234567E' })
  return knownIdentities
})

export const findIdentity = (db: Database, userId: number) => identities(db).get(userId)

/** Whether the identity number is known, but with another name. */
export const hasOtherName = (db: Database, { name, idCard }: Identity) =>
  [...identities(db).values()].some((identity) => identity.idCard === idCard.toUpperCase() && identity.name !== name)

/**
 * When a user pays for the first time, the identity in that order becomes theirs. Unpaid orders don't count, because they may
 * contain typing errors. `getHolder` returns the identity that an order of this kind contains.
 */
export const storeIdentityOnPayment = (kind: string, getHolder: (order: Order) => Identity | undefined) =>
  onOrderPaid(kind, ({ db, order }) => {
    const holder = getHolder(order)
    if (!holder || findIdentity(db, order.userId)) return
    identities(db).set(order.userId, { name: holder.name, idCard: holder.idCard.toUpperCase() })
  })
