import { refuse } from '../../core/family'
import { memberById, members } from '../../core/members'
import type { World } from '../../core/world'

export interface Person {
  userId: number
  nickName: string
  headImgUrl: string
  created: number
}

const CHILDREN = '果果 米粒 天天 朵朵 壮壮 星星 悠悠 年糕 点点 小满 一诺 可乐 团子 麦子 雨桐 小树 芒果 圆圆 西西 阿宝'
/** Each with the faces that fit, out of the sixteen that the picture host draws in turn. */
const KIN = Object.entries({ 妈妈: [0, 11, 0, 12], 爸爸: [1, 9, 14], 奶奶: [4, 13], 的小姨: [0, 15, 6], 外公: [5, 10] })

/** The crowd that only reads, follows and tips: none of them can log in. */
export const readers: Person[] = KIN.flatMap(([kin, faces]) =>
  CHILDREN.split(' ').map((child, i) => ({ nickName: child + kin, face: faces[i % faces.length] + 16 * (i + 2) })),
).map(({ nickName, face }, i) => ({
  userId: 70_001 + i,
  nickName,
  headImgUrl: `/static/avatar/${face}.png`,
  created: Date.UTC(2025, i % 12, 1 + (i % 27)),
}))

/** Everybody whom the circle knows. */
export const people = (world: World): Person[] => [...members(world).all, ...readers]

export function personOf(world: World, id: number | string | undefined): Person {
  const fits = ({ userId }: Person) => userId === Number(id)
  return members(world).all.find(fits) ?? readers.find(fits) ?? refuse(1, '用户不存在')
}

/** For those whom somebody bought from. The crowd has no accounts, so its numbers are made from its ids. */
export const phoneOf = (world: World, userId: number) => memberById(world, userId)?.telephone ?? `137000${userId}`

/** A member as lists of people show them. */
export const userRow = ({ userId, nickName, headImgUrl }: Person) => ({ userId, nickname: nickName, headImgUrl })
