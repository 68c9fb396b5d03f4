/** The legal names and identity numbers of the users. */

import { defineTable, type Database } from '../../core/database'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { onOrderPaid, type Order } from '../payment/orders'

/** A legal name and an identity number that belong together. */
export interface Identity {
  name: string
  idCard: string
}

// An identity number consists of seventeen digits and a check character, as defined in GB 11643.
/** How much each digit counts for the check character. */
const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
const CHECK_CHARACTERS = '10X98765432'

/** Completes the seventeen digits of an identity number. */
export function addCheckCharacter(digits: string): string {
  const checksum = WEIGHTS.reduce((sum, weight, index) => sum + weight * Number(digits[index]), 0)
  return digits + CHECK_CHARACTERS[checksum % CHECK_CHARACTERS.length]
}

interface Seed {
  /** The position of the user in the seed data of `core/users.ts`. */
  userIndex: number
  name: string
  isMale?: true
}

/** The server doesn't know the names of the other users, because they have never signed up for anything. */
const SEEDS: Seed[] = [
  { userIndex: 0, name: '陆晓雯' },
  { userIndex: 1, name: '陈志远', isMale: true },
  { userIndex: 4, name: '周桂兰' },
  { userIndex: 5, name: '许向阳' },
  { userIndex: 6, name: '沐清' },
  { userIndex: 7, name: '林慧' },
  { userIndex: 8, name: '唐悦' },
  { userIndex: 9, name: '海建国', isMale: true },
  { userIndex: 10, name: '安然' },
  { userIndex: 11, name: '程小橙' },
]
/** This user has signed up with a passport. */
const PASSPORT_HOLDER: SeedUserKey = 'singapore'
const PASSPORT_IDENTITY: Identity = { name: '陈美玲', idCard: 'K1234567E' }

function createIdentity({ userIndex, name, isMale }: Seed): Identity {
  const region = '330106'
  const birthYear = 1980 + userIndex
  const birthMonth = (userIndex % 9) + 1 // One digit, so a 0 precedes it below.
  const serialNumber = isMale ? '021' : '022' // Odd for men.
  return { name, idCard: addCheckCharacter(`${region}${birthYear}0${birthMonth}18${serialNumber}`) }
}

/** By the id of the user. */
const getIdentities = defineTable((db) => {
  const identityByUserId = new Map(SEEDS.map((seed) => [getSeedUser(db, seed.userIndex).userId, createIdentity(seed)]))
  identityByUserId.set(getSeedUser(db, PASSPORT_HOLDER).userId, PASSPORT_IDENTITY)
  return identityByUserId
})

export const findIdentity = (db: Database, userId: number) => getIdentities(db).get(userId)

/** Whether the server knows this identity number, but with another name. */
export function isKnownUnderOtherName(db: Database, { name, idCard }: Identity): boolean {
  const identities = [...getIdentities(db).values()]
  return identities.some((known) => known.idCard === idCard.toUpperCase() && known.name !== name)
}

/**
 * When a user pays for the first time, the identity in that order becomes theirs. Unpaid orders don't count, because
 * they may contain typing errors. `getIdentity` returns the identity that an order of this kind contains.
 */
export function storeIdentityOnPayment(kind: string, getIdentity: (order: Order) => Identity | undefined) {
  onOrderPaid(kind, ({ db, order }) => {
    const identity = getIdentity(order)
    if (!identity || findIdentity(db, order.userId)) return
    getIdentities(db).set(order.userId, { name: identity.name, idCard: identity.idCard.toUpperCase() })
  })
}
