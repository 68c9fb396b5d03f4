/** The users' accounts: those of the seed data, and those that were created since the mock server started. */

import { defineTable, type Database } from './database'
import { HOUR } from './time'

export interface User {
  userId: number
  nickName: string
  headImgUrl: string
  telephone: string
  countryCode: string
  openId?: string
  unionId?: string
  /** Health beans (健康豆), with which users pay a part of some purchases. In hundredths of a bean. */
  beans: number
  /** The balance with which users pay on iOS. In hundredths of a coin. */
  coins: number
  /** Whether the user has bought the membership. */
  isVip: boolean
  /** In ms since 1970, like `dueAt`. */
  createdAt: number
  /**
   * Set if the user has asked to delete the account. After `dueAt`, the server removes the personal data as soon as it
   * receives a request from anyone.
   */
  deletion?: { dueAt: number; reason: string }
}

interface SeedUser extends Partial<User> {
  /** For users with a special role in the seed data or in tests. */
  key?: string
  nickName: string
  /** The number of a picture in `/static/avatar`, or `missing` for `MISSING_AVATAR`. */
  avatar: number | 'missing'
  /** Set if the user has asked to delete the account. It is due this many hours after the database is created. */
  hoursToDeletion?: number
}

/** The mock server has no picture here. WeChat's URLs break in this way after a user has changed the avatar. */
export const MISSING_AVATAR = '/static/avatar/gone.png'

/** The other seed users have the ids that follow. */
const FIRST_USER_ID = 1001

/**
 * By default, the phone number of the first user is 13800001000, that of the next one is 13800001001, and so on. The
 * rest of the seed data refers to users by their position in this list, so add new ones to its end.
 */
const SEED_USERS = [
  // Has data on every page and every staff permission.
  { key: 'main', nickName: '小鹿妈妈', avatar: 16 },
  // Leads a team. Has paid for a place in a class and for the exam.
  { key: 'teamLeader', nickName: '晨晨爸爸', avatar: 1, isVip: true },
  // Hasn't bought anything yet, and lives where fresh products aren't delivered.
  { key: 'customer', nickName: '暖暖', avatar: 11 },
  // Has learned a little, but follows nobody and has no gifts.
  { key: 'learner', nickName: '山间清风', avatar: 14 },
  { nickName: '豆豆的外婆', avatar: 4 },
  // Invites others to classes and trainings, and earns money with that.
  { key: 'salesperson', nickName: '向日葵', avatar: 'missing' },
  { nickName: '木木同学', avatar: 3, isVip: true },
  // Has earned many beans with tips and sales.
  { key: 'teacher', nickName: '林老师', avatar: 8, beans: 52_000 },
  // The long name tests the layout.
  { key: 'videoSharer', nickName: '糖糖妈🌻每天早睡早起陪娃长大的Sunshine👩‍👧', avatar: 2 },
  // Has registered for the exam, but not paid yet.
  { key: 'unpaidExaminee', nickName: '大海爸爸', avatar: 9 },
  { key: 'passedExaminee', nickName: '安安', avatar: 12 },
  // Has also claimed the certificate of the exam.
  { key: 'certifiedExaminee', nickName: '橙子妈妈', avatar: 32, isVip: true },
  { nickName: '秋水', avatar: 13 },
  { nickName: '石头爸', avatar: 17 },
  // Isn't allowed to write posts or comments.
  { key: 'muted', nickName: '云朵姐姐', avatar: 18 },
  // Is in no class, and hasn't entered a legal name yet.
  { key: 'newcomer', nickName: '乐乐奶奶', avatar: 20 },
  // The account with which app stores review the app. Many things are hidden from it.
  { key: 'reviewer', nickName: '体验账号', avatar: 5, telephone: '13900010001' },
  // Has just registered, and has no data.
  { key: 'newUser', nickName: '麦穗妈妈', avatar: 22, telephone: '13900010002' },
  // Has asked to delete the account, and can still cancel the deletion.
  { key: 'coolingOff', nickName: '远山', avatar: 25, telephone: '13900010003', hoursToDeletion: 100 },
  { key: 'singapore', nickName: '狮城陈太', avatar: 26, telephone: '81230000', countryCode: '65' },
] as const satisfies SeedUser[]

/** The first users in the table come from the seed data. All others have registered since the mock server started. */
export const SEED_USER_COUNT = SEED_USERS.length

type SeedUserWithKey = Extract<(typeof SEED_USERS)[number], { key: string }>

/** Identifies a user of the seed data by `key`. Users without a key are identified by their index in `SEED_USERS`. */
export type SeedUserKey = SeedUserWithKey['key'] | number

/** All users. A deleted account keeps its row, without the personal data, so the index of a user never changes. */
export const getUsers = defineTable((db) => SEED_USERS.map((seed, index) => createSeedUser(db, seed, index)))

/** The user's id for each login token. */
export const getLoginTokens = defineTable(() => new Map<string, number>())

/** The latest SMS code for each phone number. */
export const getSmsCodes = defineTable(() => new Map<string, { code: string; expiresAt: number }>())

/**
 * Returns the accounts and the login tokens. Only for tools outside this repository that log in as one of the users,
 * such as the one that opens all pages.
 */
export const users = (db: Database) => ({ all: getUsers(db), tokens: getLoginTokens(db) })

function createSeedUser(db: Database, seed: SeedUser, index: number): User {
  const { key: _key, avatar, hoursToDeletion, ...fields } = seed
  return {
    userId: FIRST_USER_ID + index,
    telephone: `138000010${String(index).padStart(2, '0')}`,
    headImgUrl: avatar === 'missing' ? MISSING_AVATAR : `/static/avatar/${avatar}.png`,
    countryCode: '86',
    beans: 3000 + index * 130,
    coins: 20_000,
    isVip: false,
    createdAt: Date.UTC(2024, index % 12, 3 + index),
    deletion: hoursToDeletion ? { dueAt: db.now() + hoursToDeletion * HOUR, reason: '不想再使用了' } : undefined,
    ...fields,
  }
}

export function getSeedUser(db: Database, keyOrIndex: SeedUserKey): User {
  const index =
    typeof keyOrIndex === 'number'
      ? keyOrIndex
      : SEED_USERS.findIndex((seed) => 'key' in seed && seed.key === keyOrIndex)
  return getUsers(db)[index]
}

export const findUser = (db: Database, id: number | undefined) => getUsers(db).find(({ userId }) => userId === id)

/** The number (学号) that users show to others, such as `V1001`. */
export const toStudentNumber = (userId: number) => `V${userId}`

/** The record `userinfo`, which the app stores after a login. */
export const toUserInfo = (
  { userId, nickName, headImgUrl, telephone, countryCode, openId, unionId }: User,
  origin: string,
) => ({
  userId,
  nickName,
  // The API spells this field in lower case.
  headimgurl: headImgUrl.startsWith('/') ? origin + headImgUrl : headImgUrl,
  telephone,
  countryCode,
  openId,
  unionId,
})
