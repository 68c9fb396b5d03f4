import { HOUR } from './time'
import { slice, type World } from './world'

export interface Member {
  userId: number
  nickName: string
  headImgUrl: string
  telephone: string
  countryCode: string
  openId?: string
  unionId?: string
  /** Health beans. */
  beans: number
  /** The coin balance, in cents. */
  coins: number
  vip: boolean
  created: number
  /** They have asked to be deregistered: when that happens, and why. */
  leaving?: { at: number; reason: string }
}

/** Its address answers 404, as WeChat's do once somebody has taken another picture. */
export const GONE_PORTRAIT = '/static/avatar/gone.png'

/** Each with the picture that fits. */
const PEOPLE: Array<[string, number | 'gone']> = [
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

interface Special extends Partial<Member> {
  nickName: string
  face: number | 'gone'
  telephone: string
  /** In the cooling-off, with so many hours to go. */
  leavesIn?: number
}

/** Members who are there to show one state. They follow the others and go by name, so a new row shifts nobody's tests. */
const SPECIAL = {
  reviewer: { nickName: '体验账号', face: 5, telephone: '13900010001' },
  plain: { nickName: '麦穗妈妈', face: 22, telephone: '13900010002' },
  coolingOff: { nickName: '远山', face: 25, telephone: '13900010003', leavesIn: 100 },
  singapore: { nickName: '狮城陈太', face: 26, telephone: '81230000', countryCode: '65' },
} satisfies Record<string, Special>

/** A member of the seeds: one of the first sixteen by their place, a special one by name. */
export type Seeded = number | keyof typeof SPECIAL
export const placeOf = (who: Seeded) =>
  typeof who === 'number' ? who : PEOPLE.length + Object.keys(SPECIAL).indexOf(who)

/** Whoever stands behind these has joined in this world. */
export const SEEDED_COUNT = PEOPLE.length + Object.keys(SPECIAL).length

function seedMember(world: World, { face, leavesIn, ...own }: Special, place: number): Member {
  return {
    userId: 1001 + place,
    headImgUrl: `/static/avatar/${face}.png`,
    countryCode: '86',
    beans: 3000 + place * 130,
    coins: 20_000,
    vip: false,
    created: Date.UTC(2024, place % 12, 3 + place),
    leaving: leavesIn ? { at: world.now() + leavesIn * HOUR, reason: '不想再使用了' } : undefined,
    ...own,
  }
}

interface Members {
  /** Nobody is ever taken out, so everybody keeps their place. */
  all: Member[]
  tokens: Map<string, number>
  codes: Map<string, { code: string; until: number }>
}

/** The teacher's tips and sales have all been paid in beans. */
const MUCH_THANKED = 7

export const members = slice<Members>((world) => {
  const ordinary = PEOPLE.map(([nickName, face], i) => ({
    nickName,
    face,
    telephone: `138000010${String(i).padStart(2, '0')}`,
    vip: i % 5 === 1,
    ...(i === MUCH_THANKED && { beans: 52_000 }),
  }))
  const all = [...ordinary, ...Object.values(SPECIAL)].map((person, place) => seedMember(world, person, place))
  return { all, tokens: new Map(), codes: new Map() }
})

export const seeded = (world: World, who: Seeded) => members(world).all[placeOf(who)]
export const memberById = (world: World, id: number | undefined) =>
  members(world).all.find(({ userId }) => userId === id)

/** One letter, then the id: invitations read the id back from it. */
export const studentNumber = (userId: number) => `V${userId}`

/** What pages get to see of a member as `userinfo`. */
export const userInfo = (
  { userId, nickName, headImgUrl, telephone, countryCode, openId, unionId }: Member,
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
