/*
 * Keeps the accounts of one world in memory, next to two maps that start empty. `slice` seeds them
 * on the first call for a world and returns the same object afterwards, so later callers see every
 * change to a row.
 */
import { slice } from '../world'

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

/**
 * The position in this list decides the other seeded values, so a name inserted early shifts those
 * after it. Index 1 gets id 1002, `/static/avatar/2.png`, phone 13800001001, 3130 beans and `vip`,
 * as 1 % 5 is 1.
 */
const NAMES = ['小鹿妈妈', '晨晨爸爸', '暖暖', '山间清风', '豆豆的外婆', '向日葵', '木木同学', '林老师', '糖糖妈', '大海爸爸', '安安', '橙子妈妈', '秋水', '石头爸', '云朵姐姐', '乐乐奶奶']

interface Members { all: Member[]; tokens: Map<string, number>; codes: Map<string, { code: string; until: number }> }

export const members = slice<Members>(() => ({
  all: NAMES.map((nickName, i) => ({
    userId: 1001 + i, nickName, headImgUrl: `/static/avatar/${i + 1}.png`, telephone: `138000010${String(i).padStart(2, '0')}`, countryCode: '86',
    beans: 3000 + i * 130, coins: 20_000, vip: i % 5 === 1, created: Date.UTC(2024, i % 12, 3 + i),
  })),
  tokens: new Map(),
  codes: new Map(),
}))

/** What pages get to see of a member as `userinfo`. */
export const userInfo = ({ userId, nickName, headImgUrl, telephone, countryCode, openId, unionId }: Member, origin: string) =>
  ({ userId, nickName, headImgUrl: headImgUrl.startsWith('/') ? origin + headImgUrl : headImgUrl, telephone, countryCode, openId, unionId })
