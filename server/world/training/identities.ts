import { members, seeded } from '../../core/members'
import { slice, type World } from '../../core/world'
import { whenPaid, type Order } from '../payment/orders'

/** Legal names and identity numbers, as far as the platform has checked them. */
export interface Identity {
  name: string
  idCard: string
}

const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]

/** Seventeen digits with their check character. */
export const withCheckCharacter = (digits: string) =>
  digits + '10X98765432'[WEIGHTS.reduce((sum, weight, at) => sum + weight * Number(digits[at]), 0) % 11]

/** In the order of the members. Those without a name have never signed up for anything. */
const NAMES = ['陆晓雯', '陈志远', '', '', '周桂兰', '许向阳', '沐清', '林慧', '唐悦', '海建国', '安然', '程小橙']
const MEN = [1, 9]

const identities = slice((world) => {
  const residents = members(world).all.flatMap(({ userId }, place): Array<[number, Identity]> => {
    const digits = `330106${1980 + place}0${(place % 9) + 1}1802${MEN.includes(place) ? 1 : 2}`
    return NAMES[place] ? [[userId, { name: NAMES[place], idCard: withCheckCharacter(digits) }]] : []
  })
  // She has shown her passport.
  return new Map([...residents, [seeded(world, 'singapore').userId, { name: '陈美玲', idCard: 'K1234567E' }]])
})

export const identityOf = (world: World, userId: number) => identities(world).get(userId)

/** The number is known under another name. */
export const belongsToAnother = (world: World, { name, idCard }: Identity) =>
  [...identities(world).values()].some((known) => known.idCard === idCard.toUpperCase() && known.name !== name)

/** The first identity that a member has paid for stays theirs. An order that was given up may hold a slip of the pen. */
export const rememberPayer = (kind: string, holderOf: (order: Order) => Identity | undefined) =>
  whenPaid(kind, ({ world, order }) => {
    const holder = holderOf(order)
    if (!holder || identityOf(world, order.userId)) return
    identities(world).set(order.userId, { name: holder.name, idCard: holder.idCard.toUpperCase() })
  })
