import type { BuyStatus, CourseRecord } from '@/apis/records/lessons'
import type { IconName } from '@/components/icon/glyphs'
import type { Action } from '@/habits'
import { relaunch } from '@/navigation'
import { IN_DOUBT, NOT_TWICE } from '@/services/purchase'
import { asPrice, toCents, type Amount } from '@/utils/prices'

export interface BarItem {
  key: string
  text: string
  icon?: IconName
  /** Buttons that sell: one that stands back, and the main one. */
  face?: 'soft' | 'full'
  /** With its currency; or other words that stand above the text. */
  price?: string
  on?: boolean
  busy?: boolean
  run(): unknown
}

/** What a lesson's page lends to its bar. */
interface BarActions {
  favourite: { on: { value: boolean }; toggle: () => unknown }
  write: Action<[], unknown>
  kind: { write: { title: string } }
}

const home: BarItem = { key: 'home', icon: 'squares-four', text: '学习更多', run: () => relaunch('pages/index/Index') }
const favourite = ({ favourite: { on, toggle } }: Pick<BarActions, 'favourite'>): BarItem => ({
  key: 'favourite',
  icon: on.value ? 'star-fill' : 'star',
  text: on.value ? '已收藏' : '收藏',
  on: on.value,
  run: toggle,
})
const gift = (run: () => unknown): BarItem => ({ key: 'give', icon: 'gift', text: '赠送课程', run })
const write = ({ write: run, kind }: Pick<BarActions, 'write' | 'kind'>): BarItem => ({
  key: 'write',
  icon: 'note-pencil',
  text: kind.write.title,
  busy: run.running.value,
  run: () => run(),
})

/** Under articles, audio, videos and lectures. `keeps`: they can be kept as a favourite. */
export const plainBar = (detail: BarActions, keeps = true): BarItem[] => [
  home,
  ...(keeps ? [favourite(detail)] : []),
  write(detail),
]

/** Under courses of a series: camps and gift packages. */
export const seriesBar = (detail: Pick<BarActions, 'write' | 'kind'>, openCatalogue: () => unknown): BarItem[] => [
  home,
  { key: 'catalogue', icon: 'list', text: '课程目录', run: openCatalogue },
  write(detail),
]

/** Under a team's courses; `give` where the course may be given away. */
export const teamBar = (detail: Pick<BarActions, 'write' | 'kind'>, give?: () => unknown): BarItem[] => [
  home,
  ...(give ? [gift(give)] : []),
  write(detail),
]

export interface CourseShop {
  busy?: boolean
  /** What the member has paid for here isn't known to the server yet. */
  confirming?: boolean
  byCoins?: boolean
  give(): unknown
  buyVip(): unknown
  buyCourse(what: { column?: boolean }): unknown
}

/** Who is offered what, on the platform's own columns and on a teacher's. */
const offers: Record<'platform' | 'teacher', { give: BuyStatus[]; notSingle: BuyStatus[]; notMore: BuyStatus[] }> = {
  platform: { give: ['VIP', 'UNION'], notSingle: ['VIP', 'UNION', 'SINGLE', 'COLUMN'], notMore: ['VIP', 'UNION'] },
  teacher: {
    give: ['VIP', 'COLUMN'],
    notSingle: ['UNION_MEMBER', 'SINGLE', 'COLUMN'],
    notMore: ['UNION_MEMBER', 'COLUMN'],
  },
}

/** What a member has of a course. The membership opens the platform's own columns, and no teacher's. */
export function standingOf({ userBuyStatus, writerId }: CourseRecord) {
  const ofPlatform = Number(writerId) === 1
  const { give, notSingle, notMore } = offers[ofPlatform ? 'platform' : 'teacher']
  const among = (list: BuyStatus[]) => userBuyStatus !== undefined && list.includes(userBuyStatus)
  return { ofPlatform, mayGive: among(give), hasCourse: among(notSingle), hasAll: among(notMore) }
}

export function courseBar(detail: BarActions, course: CourseRecord, shop: CourseShop): BarItem[] {
  const { coursePrice, columnPrice, courseGiving } = course
  const { ofPlatform, mayGive, hasCourse, hasAll } = standingOf(course)
  const { busy, byCoins } = shop
  const priced = (price: Amount) => (byCoins ? `${asPrice(price)}币` : `¥${asPrice(price)}`)
  const bar = [home]
  if (courseGiving && mayGive) bar.push(gift(shop.give))
  bar.push(favourite(detail), write(detail))
  if (shop.confirming) {
    bar.push({ key: 'confirming', face: 'full', price: IN_DOUBT, text: NOT_TWICE, busy: true, run() {} })
    return bar
  }
  if (toCents(coursePrice) > 0 && !hasCourse)
    bar.push({
      key: 'single',
      face: 'soft',
      price: priced(coursePrice),
      text: '单篇购买',
      busy,
      run: () => shop.buyCourse({}),
    })
  if (!hasAll) {
    bar.push(
      ofPlatform
        ? { key: 'vip', face: 'full', text: '成为会员', run: shop.buyVip }
        : {
            key: 'column',
            face: 'full',
            price: priced(columnPrice),
            text: '专栏购买',
            busy,
            run: () => shop.buyCourse({ column: true }),
          },
    )
  }
  return bar
}
