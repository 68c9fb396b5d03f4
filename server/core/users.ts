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
  /** Health beans (健康豆), with which users pay a part of some purchases. 100 of these units are one bean on screen. */
  beans: number
  /** The balance with which users pay on iOS. 100 of these units are one coin on screen. */
  coins: number
  /** The user has bought the membership. */
  isVip: boolean
  createdAt: number
  /** Set after the user has asked to delete the account, which happens at the time `at`. */
  deletion?: { at: number; reason: string }
}

/** The picture server has no such picture. WeChat's URLs break in this way after a user has changed the avatar. */
export const MISSING_AVATAR = '/static/avatar/gone.png'

/** The user at index 0 has the id 1001 and the phone number 13800001000, the next one 1002 and 13800001001, and so on. */
const ORDINARY_USERS: Array<[nickName: string, avatar: number | 'gone']> = [
  ['小鹿妈妈', 16],
  ['晨晨爸爸', 1],
  ['暖暖', 11],
  ['山间清风', 14],
  ['豆豆的外婆', 4],
  ['向日葵', 'gone'],
  ['木木同学', 3],
  ['林老师', 8],
  ['糖糖妈🌻每天早睡早起陪娃长大的Sunshine👩‍👧', 2],
  ['大海爸爸', 9],
  ['安安', 12],
  ['橙子妈妈', 32],
  ['秋水', 13],
  ['石头爸', 17],
  ['云朵姐姐', 18],
  ['乐乐奶奶', 20],
]

/** Names for the indices of ordinary users with a special role in the seed data. */
const ORDINARY_USER_INDEX = {
  /** Has data on every page and every staff permission. */
  main: 0,
  /** Has paid for a place in a class and for the exam. */
  teamLeader: 1,
  /** Hasn't bought anything, and lives where fresh products aren't delivered. */
  customer: 2,
  /** Has learned a little, but follows nobody and has no gifts. */
  learner: 3,
  /** Invites others to classes and trainings, and earns money with that. */
  salesperson: 5,
  /** Has earned many beans with tips and sales. */
  teacher: 7,
  videoSharer: 8,
  /** Has registered for the exam, but not paid yet. */
  unpaidExaminee: 9,
  passedExaminee: 10,
  /** Has also claimed the certificate. */
  certifiedExaminee: 11,
  /** Isn't allowed to write posts or comments. */
  muted: 14,
  /** Is in no class, and hasn't entered a legal name yet. */
  newcomer: 15,
} as const

interface UserSeed extends Partial<User> {
  nickName: string
  avatar: number | 'gone'
  telephone: string
  /** The user has asked to delete the account, which happens after this time. */
  hoursToDeletion?: number
}

/** Users for tests of one special state. */
const SPECIAL_USERS = {
  reviewer: { nickName: '体验账号', avatar: 5, telephone: '13900010001' },
  /** Has just registered, and has no data. */
  newUser: { nickName: '麦穗妈妈', avatar: 22, telephone: '13900010002' },
  coolingOff: { nickName: '远山', avatar: 25, telephone: '13900010003', hoursToDeletion: 100 },
  singapore: { nickName: '狮城陈太', avatar: 26, telephone: '81230000', countryCode: '65' },
} satisfies Record<string, UserSeed>

/** Identifies a user of the seed data by name. An index is for any ordinary user, whatever their role. */
export type SeedUserKey = number | keyof typeof ORDINARY_USER_INDEX | keyof typeof SPECIAL_USERS

function getSeedUserIndex(key: SeedUserKey): number {
  if (typeof key === 'number') return key
  if (key in ORDINARY_USER_INDEX) return ORDINARY_USER_INDEX[key as keyof typeof ORDINARY_USER_INDEX]
  return ORDINARY_USERS.length + Object.keys(SPECIAL_USERS).indexOf(key)
}

/** Users with a higher index have registered on this server. */
export const SEED_USER_COUNT = ORDINARY_USERS.length + Object.keys(SPECIAL_USERS).length

interface UserTables {
  /** Users are never removed, so the index of a user doesn't change. */
  all: User[]
  /** The user's id for each login token. */
  tokens: Map<string, number>
  /** The latest SMS code for each phone number. */
  smsCodes: Map<string, { code: string; expiresAt: number }>
}

export const users = defineTable<UserTables>((db) => {
  const ordinaryUsers = ORDINARY_USERS.map(([nickName, avatar], index) => ({
    nickName,
    avatar,
    telephone: `138000010${String(index).padStart(2, '0')}`,
    isVip: index % 5 === 1,
    ...(index === ORDINARY_USER_INDEX.teacher && { beans: 52_000 }),
  }))
  const seeds = [...ordinaryUsers, ...Object.values(SPECIAL_USERS)]
  return { all: seeds.map((seed, index) => createUser(db, seed, index)), tokens: new Map(), smsCodes: new Map() }
})

function createUser(db: Database, { avatar, hoursToDeletion, ...fields }: UserSeed, index: number): User {
  return {
    userId: 1001 + index,
    headImgUrl: `/static/avatar/${avatar}.png`,
    countryCode: '86',
    beans: 3000 + index * 130,
    coins: 20_000,
    isVip: false,
    createdAt: Date.UTC(2024, index % 12, 3 + index),
    deletion: hoursToDeletion ? { at: db.now() + hoursToDeletion * HOUR, reason: '不想再使用了' } : undefined,
    ...fields,
  }
}

export const getSeedUser = (db: Database, key: SeedUserKey) => users(db).all[getSeedUserIndex(key)]

export const findUser = (db: Database, id: number | undefined) => users(db).all.find(({ userId }) => userId === id)

/** The number (学号) that users show to others, such as `V1001`. */
export const toStudentNumber = (userId: number) => `V${userId}`

/** The record `userinfo` that the app stores after a login. */
export const toUserInfo = (
  { userId, nickName, headImgUrl, telephone, countryCode, openId, unionId }: User,
  origin: string,
) => ({
  userId,
  nickName,
  headimgurl: headImgUrl.startsWith('/') ? origin + headImgUrl : headImgUrl,
  telephone,
  countryCode,
  openId,
  unionId,
})
