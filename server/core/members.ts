import { slice } from './world'

export interface Member {
  userId: number
  nickName: string
  headImgUrl: string
  telephone: string
  countryCode: string
  openId?: string
  unionId?: string
  password?: string
  /** Health beans. */
  beans: number
  /** The coin balance, in cents. */
  coins: number
  vip: boolean
  created: number
}

/** Each with the picture that fits. */
const PEOPLE: Array<[string, number]> = [
  ['小鹿妈妈', 16],
  ['晨晨爸爸', 1],
  ['暖暖', 11],
  ['山间清风', 14],
  ['豆豆的外婆', 4],
  ['向日葵', 6],
  ['木木同学', 3],
  ['林老师', 8],
  ['糖糖妈', 2],
  ['大海爸爸', 9],
  ['安安', 12],
  ['橙子妈妈', 32],
  ['秋水', 13],
  ['石头爸', 17],
  ['云朵姐姐', 18],
  ['乐乐奶奶', 20],
]

interface Members {
  all: Member[]
  tokens: Map<string, number>
  codes: Map<string, { code: string; until: number }>
}

export const members = slice<Members>(() => ({
  all: PEOPLE.map(([nickName, face], i) => ({
    userId: 1001 + i,
    nickName,
    headImgUrl: `/static/avatar/${face}.png`,
    telephone: `138000010${String(i).padStart(2, '0')}`,
    countryCode: '86',
    beans: 3000 + i * 130,
    coins: 20_000,
    vip: i % 5 === 1,
    created: Date.UTC(2024, i % 12, 3 + i),
  })),
  tokens: new Map(),
  codes: new Map(),
}))

/** What pages get to see of a member as `userinfo`. */
export const userInfo = (
  { userId, nickName, headImgUrl, telephone, countryCode, openId, unionId }: Member,
  origin: string,
) => ({
  userId,
  nickName,
  headImgUrl: headImgUrl.startsWith('/') ? origin + headImgUrl : headImgUrl,
  telephone,
  countryCode,
  openId,
  unionId,
})
