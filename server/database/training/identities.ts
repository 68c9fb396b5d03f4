/** The legal names and identity numbers of the users. */

import { defineTable, type Database } from '../../core/database'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { onOrderPaid, type Order, type OrderKind } from '../payment/orders'

/** A legal name and an identity number that belong together. */
export interface Identity {
  name: string
  idCard: string
}

/**
 * An identity number consists of seventeen digits and a check character, as defined in GB 11643. These are the factors
 * by which the digits are multiplied to calculate the check character.
 */
const CHECK_FACTORS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
const CHECK_CHARACTERS = '10X98765432'

/** Completes the seventeen digits of an identity number. */
export function addCheckCharacter(digits: string): string {
  const checksum = CHECK_FACTORS.reduce((sum, factor, index) => sum + factor * Number(digits[index]), 0)
  return digits + CHECK_CHARACTERS[checksum % CHECK_CHARACTERS.length]
}

interface IdentitySeed {
  user: SeedUserKey
  name: string
  /** The year, the month and the day, without separators. */
  birthDate: string
  isMale?: true
}

/** The server doesn't know the names of the other users, because they have never signed up for anything. */
const SEEDS: IdentitySeed[] = [
  { user: 'main', name: '陆晓雯', birthDate: '19800118' },
  { user: 'teamLeader', name: '陈志远', birthDate: '19810218', isMale: true },
  { user: 4, name: '周桂兰', birthDate: '19840518' },
  { user: 'salesperson', name: '许向阳', birthDate: '19850618' },
  { user: 6, name: '沐清', birthDate: '19860718' },
  { user: 'teacher', name: '林慧', birthDate: '19870818' },
  { user: 'videoSharer', name: '唐悦', birthDate: '19880918' },
  { user: 'unpaidExaminee', name: '海建国', birthDate: '19890118', isMale: true },
  { user: 'passedExaminee', name: '安然', birthDate: '19900218' },
  { user: 'certifiedExaminee', name: '程小橙', birthDate: '19910318' },
]

/** This user has signed up with a passport. */
const PASSPORT_HOLDER: SeedUserKey = 'singapore'
const PASSPORT_IDENTITY: Identity = { name: '陈美玲', idCard: 'K1234567E' }

function createIdentity({ name, birthDate, isMale }: IdentitySeed): Identity {
  const region = '330106' // A district of Hangzhou.
  const serialNumber = isMale ? '021' : '022' // Odd for men.
  return { name, idCard: addCheckCharacter(`${region}${birthDate}${serialNumber}`) }
}

const getIdentitiesByUserId = defineTable((db) => {
  const identities = new Map(SEEDS.map((seed) => [getSeedUser(db, seed.user).userId, createIdentity(seed)]))
  identities.set(getSeedUser(db, PASSPORT_HOLDER).userId, PASSPORT_IDENTITY)
  return identities
})

export const findIdentity = (db: Database, userId: number) => getIdentitiesByUserId(db).get(userId)

/** Whether the server knows this identity number, but with another name. */
export function isKnownUnderOtherName(db: Database, { name, idCard }: Identity): boolean {
  const identities = [...getIdentitiesByUserId(db).values()]
  return identities.some((known) => known.idCard === idCard.toUpperCase() && known.name !== name)
}

/**
 * Call this once for each kind of order that contains an identity, which `readIdentity` returns. When a user pays for
 * the first time, the identity in that order becomes theirs. Unpaid orders don't count, because they may contain typing
 * errors.
 */
export function storeIdentityOnPayment(kind: OrderKind, readIdentity: (order: Order) => Identity | undefined) {
  onOrderPaid(kind, ({ db, order }) => {
    const identity = readIdentity(order)
    if (!identity || findIdentity(db, order.userId)) return
    getIdentitiesByUserId(db).set(order.userId, { name: identity.name, idCard: identity.idCard.toUpperCase() })
  })
}
