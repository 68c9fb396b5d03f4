import type { Database } from '../../core/database'
import { rejectRequest } from '../../core/endpoints'
import { findUser, getUsers } from '../../core/users'

/** Everybody whom users of the circle can see: the users of the platform, and a hundred readers who have no account. */

export interface Person {
  userId: number
  nickName: string
  headImgUrl: string
  createdAt: number
}

/** A reader's nickname consists of a child's name and a relative, such as 果果妈妈. */
const CHILDREN =
  '果果 米粒 天天 朵朵 壮壮 星星 悠悠 年糕 点点 小满 一诺 可乐 团子 麦子 雨桐 小树 芒果 圆圆 西西 阿宝'.split(' ')
/** The relatives, each with the numbers of the faces that fit. */
const RELATIVES = {
  妈妈: [0, 11, 0, 12],
  爸爸: [1, 9, 14],
  奶奶: [4, 13],
  的小姨: [0, 15, 6],
  外公: [5, 10],
}
/** Avatars 0 to 15 show different faces. Each further group of 16 avatars shows the same faces in other colors. */
const FACE_COUNT = 16
/** Readers have avatars from this group on. The groups before it are left to users with an account. */
const FIRST_AVATAR_GROUP = 2

const FIRST_READER_ID = 70_001

/** People who read, follow and tip, but don't write. Nobody can log in as one of them. */
export const readers: Person[] = Object.entries(RELATIVES)
  .flatMap(([relative, faces]) =>
    CHILDREN.map((child, index) => ({
      nickName: child + relative,
      avatar: faces[index % faces.length] + FACE_COUNT * (FIRST_AVATAR_GROUP + index),
    })),
  )
  .map(({ nickName, avatar }, index) => ({
    userId: FIRST_READER_ID + index,
    nickName,
    headImgUrl: `/static/avatar/${avatar}.png`,
    createdAt: Date.UTC(2025, index % 12, 1 + (index % 27)),
  }))

export const getPeople = (db: Database): Person[] => [...getUsers(db).all, ...readers]

export function getPerson(db: Database, id: number | string | undefined): Person {
  const person = getPeople(db).find(({ userId }) => userId === Number(id))
  return person ?? rejectRequest('用户不存在')
}

/** Readers have no accounts, so their phone numbers are made from their ids. */
export const getPhone = (db: Database, userId: number) => findUser(db, userId)?.telephone ?? `137000${userId}`

/** Converts a person to a `CircleUser`, as the server sends them. */
export const toCircleUser = ({ userId, nickName, headImgUrl }: Person) => ({ userId, nickname: nickName, headImgUrl })
