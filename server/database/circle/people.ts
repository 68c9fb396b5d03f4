/**
 * Everybody who appears in the learning circle (学习圈), the app's social network: the users with an account, and a
 * hundred readers without one.
 */

import type { Database } from '../../core/database'
import { throwRejection } from '../../core/endpoints'
import { findUser, getUsers } from '../../core/users'

export interface Person {
  userId: number
  nickName: string
  headImgUrl: string
  createdAt: number
}

// A reader's nickname consists of a child's name and a relative, such as 果果妈妈. No two readers have the same avatar:
// those with the same relative differ in color, and those with the same child's name differ in face.

const CHILD_NAMES =
  '果果 米粒 天天 朵朵 壮壮 星星 悠悠 年糕 点点 小满 一诺 可乐 团子 麦子 雨桐 小树 芒果 圆圆 西西 阿宝'.split(' ')

/**
 * For each relative, the faces that fit: numbers below `FACE_COUNT`. No face belongs to two relatives. Face 0 is listed
 * twice, so that it appears more often.
 */
const FACES_BY_RELATIVE = {
  妈妈: [0, 11, 0, 12],
  爸爸: [1, 9, 14],
  奶奶: [4, 13],
  的小姨: [15, 6],
  外公: [5, 10],
}

/** Avatars 0 to 15 show different faces. Each further group of 16 avatars shows the same faces in other colors. */
const FACE_COUNT = 16

/** Readers have avatars from this group on. The groups before it are left to users with an account. */
const FIRST_AVATAR_GROUP = 2

const FIRST_READER_ID = 70_001

/**
 * People who read, follow and tip, but don't write. Nobody can log in as one of them. Other seed data needs all of
 * them, for example for the post with the maximum number of tips.
 */
export const readers: Person[] = Object.entries(FACES_BY_RELATIVE).flatMap(([relative, faces], relativeIndex) =>
  CHILD_NAMES.map((childName, childIndex) => {
    const readerIndex = relativeIndex * CHILD_NAMES.length + childIndex
    const face = faces[childIndex % faces.length]
    const avatarGroup = FIRST_AVATAR_GROUP + childIndex // Each group has other colors.
    return {
      userId: FIRST_READER_ID + readerIndex,
      nickName: childName + relative,
      headImgUrl: `/static/avatar/${avatarGroup * FACE_COUNT + face}.png`,
      // Spreads the dates over the year.
      createdAt: Date.UTC(2025, readerIndex % 12, 1 + (readerIndex % 27)),
    }
  }),
)

export const getPeople = (db: Database): Person[] => [...getUsers(db), ...readers]

/** Returns the person with this id, or rejects the request if there is none. */
export function getPerson(db: Database, id: number | string | undefined): Person {
  const person = getPeople(db).find(({ userId }) => userId === Number(id))
  return person ?? throwRejection('用户不存在')
}

/**
 * Returns the phone number that the lists of buyers and fans show. Readers have no accounts, so their numbers are made
 * from their ids.
 */
export const getPhone = (db: Database, userId: number) => findUser(db, userId)?.telephone ?? `137000${userId}`

/** Converts a person to the `CircleUser` that the app expects, in which the nickname is spelled differently. */
export const toCircleUser = ({ userId, nickName, headImgUrl }: Person) => ({ userId, nickname: nickName, headImgUrl })
