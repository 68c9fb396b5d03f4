import { defineTable, type Database } from '../../core/database'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { onOrderPaid, type Order } from '../payment/orders'

/**
 * The legal names and identity numbers of the users. An identity number consists of seventeen digits and a check
 * character. The digits are the region, the birth date, and a serial number that is odd for men.
 */

/** A legal name and an identity number that belong together. */
export interface Identity {
  name: string
  idCard: string
}

/** How much each digit counts for the check character. */
const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
const CHECK_CHARACTERS = '10X98765432'

/** Completes the seventeen digits of an identity number. */
export function addCheckCharacter(digits: string): string {
  const checksum = WEIGHTS.reduce((sum, weight, index) => sum + weight * Number(digits[index]), 0)
  return digits + CHECK_CHARACTERS[checksum % CHECK_CHARACTERS.length]
}

interface Seed {
  /** The index of the user. */
  user: number
  name: string
  isMale?: true
}

/** The server doesn't know the names of the other users, because they have never signed up for anything. */
const SEEDS: Seed[] = [
  { user: 0, name: '陆晓雯' },
  { user: 1, name: '陈志远', isMale: true },
  { user: 4, name: '周桂兰' },
  { user: 5, name: '许向阳' },
  { user: 6, name: '沐清' },
  { user: 7, name: '林慧' },
  { user: 8, name: '唐悦' },
  { user: 9, name: '海建国', isMale: true },
  { user: 10, name: '安然' },
  { user: 11, name: '程小橙' },
]
const PASSPORT_NUMBER = 'K1234567E'

function createIdentity({ user, name, isMale }: Seed): Identity {
  const birthDate = `${1980 + user}0${(user % 9) + 1}18`
  return { name, idCard: addCheckCharacter(`330106${birthDate}02${isMale ? 1 : 2}`) }
}

/** By the id of the user. */
const getIdentities = defineTable((db) => {
  const getUserId = (user: SeedUserKey) => getSeedUser(db, user).userId
  const identityByUserId = new Map(SEEDS.map((seed) => [getUserId(seed.user), createIdentity(seed)]))
  return identityByUserId.set(getUserId('singapore'), { name: '陈美玲', idCard: PASSPORT_NUMBER })
})

export const findIdentity = (db: Database, userId: number) => getIdentities(db).get(userId)

/** Whether the server knows the identity number, but with another name. */
export const hasOtherName = (db: Database, { name, idCard }: Identity) =>
  [...getIdentities(db).values()].some((identity) => identity.idCard === idCard.toUpperCase() && identity.name !== name)

/**
 * When a user pays for the first time, the identity in that order becomes theirs. Unpaid orders don't count, because
 * they may contain typing errors. `getHolder` returns the identity that an order of this kind contains.
 */
export const storeIdentityOnPayment = (kind: string, getHolder: (order: Order) => Identity | undefined) =>
  onOrderPaid(kind, ({ db, order }) => {
    const holder = getHolder(order)
    if (!holder || findIdentity(db, order.userId)) return
    getIdentities(db).set(order.userId, { name: holder.name, idCard: holder.idCard.toUpperCase() })
  })
