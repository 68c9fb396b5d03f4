import type { Database } from '../../core/database'
import { throwError } from '../../core/endpoints'
import { findUser, users } from '../../core/users'

export interface Person {
  userId: number
  nickName: string
  headImgUrl: string
  createdAt: number
}

const CHILDREN =
  '果果 米粒 天天 朵朵 壮壮 星星 悠悠 年糕 点点 小满 一诺 可乐 团子 麦子 雨桐 小树 芒果 圆圆 西西 阿宝'.split(' ')
/** Each relative with the faces that fit. The picture host has sixteen faces, which it repeats in other colours. */
const RELATIVES = Object.entries({
  妈妈: [0, 11, 0, 12],
  爸爸: [1, 9, 14],
  奶奶: [4, 13],
  的小姨: [0, 15, 6],
  外公: [5, 10],
})
const FACE_COUNT = 16

/** A hundred people who read, follow and tip, but don't write. Nobody can log in as one of them. */
export const readers: Person[] = RELATIVES.flatMap(([relative, faces]) =>
  CHILDREN.map((child, index) => ({
    nickName: child + relative,
    face: faces[index % faces.length] + FACE_COUNT * (index + 2),
  })),
).map(({ nickName, face }, index) => ({
  userId: 70_001 + index,
  nickName,
  headImgUrl: `/static/avatar/${face}.png`,
  createdAt: Date.UTC(2025, index % 12, 1 + (index % 27)),
}))

/** Everybody whom users of the circle can see. */
export const people = (db: Database): Person[] => [...users(db).all, ...readers]

export function getPerson(db: Database, id: number | string | undefined): Person {
  const hasId = ({ userId }: Person) => userId === Number(id)
  return users(db).all.find(hasId) ?? readers.find(hasId) ?? throwError(1, '用户不存在')
}

/** Readers have no accounts, so their phone numbers are made from their ids. */
export const getPhone = (db: Database, userId: number) => findUser(db, userId)?.telephone ?? `137000${userId}`

/** A person in the form of `CircleUser`. */
export const toUserRow = ({ userId, nickName, headImgUrl }: Person) => ({ userId, nickname: nickName, headImgUrl })
