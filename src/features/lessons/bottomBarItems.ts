import type { CourseRecord } from '@/apis/records/lessons'
import type { IconName } from '@/components/icon/glyphs'
import type { Action } from '@/composables'
import { relaunch } from '@/navigation'
import { CONFIRMING_RESULT, DO_NOT_PAY_AGAIN } from '@/services/purchase'
import { formatPrice, toCents, type Amount } from '@/utils/prices'
import { getCourseAccess } from './courseAccess'

/** A button of `BottomBar`. */
export interface BarItem {
  key: string
  text: string
  icon?: IconName
  /** For buttons that sell something. `full` stands out more. */
  variant?: 'soft' | 'full'
  /** Larger text above `text`, usually a price. */
  heading?: string
  /** For buttons that switch something on and off. */
  isOn?: boolean
  isDisabled?: boolean
  onClick(): unknown
}

/** The parts of `useDetail` that the buttons need. */
interface LessonActions {
  favourite: { isFavourite: { value: boolean }; toggle: () => unknown }
  write: Action<[], unknown>
  kind: { writePage: { title: string } }
}

/** How the user can buy a course, or give it to friends. */
export interface CourseSale {
  /** Nothing can be bought now: prices are being loaded, or a payment is running. */
  isLocked?: boolean
  /** The user has paid, but the server doesn't know it yet. */
  isConfirming?: boolean
  paysWithCoins?: boolean
  openGiftPage(): unknown
  openMembershipPage(): unknown
  buyCourse(): unknown
  /** Buys all courses of the column. */
  buyColumn(): unknown
}

const HOME_ITEM: BarItem = {
  key: 'home',
  icon: 'squares-four',
  text: '学习更多',
  onClick: () => relaunch('pages/index/Index'),
}

/** The buttons below articles, audio lessons, videos and lectures. */
export function getLessonBar(detail: LessonActions, hasFavourite = true): BarItem[] {
  const items = [HOME_ITEM]
  if (hasFavourite) items.push(createFavouriteItem(detail))
  items.push(createWriteItem(detail))
  return items
}

/** The buttons below the courses of training camps and gift packages. */
export const getSeriesBar = (
  detail: Pick<LessonActions, 'write' | 'kind'>,
  openCatalogue: () => unknown,
): BarItem[] => [
  HOME_ITEM,
  { key: 'catalogue', icon: 'list', text: '课程目录', onClick: openCatalogue },
  createWriteItem(detail),
]

/** The buttons below the courses of a team. Without `openGiftPage`, the course can't be given to friends. */
export function getTeamBar(detail: Pick<LessonActions, 'write' | 'kind'>, openGiftPage?: () => unknown): BarItem[] {
  const items = [HOME_ITEM]
  if (openGiftPage) items.push(createGiftItem(openGiftPage))
  items.push(createWriteItem(detail))
  return items
}

/** The buttons below the courses of the platform and its teachers. They offer what the user hasn't bought yet. */
export function getCourseBar(detail: LessonActions, course: CourseRecord, sale: CourseSale): BarItem[] {
  const { isPlatformCourse, canGive, hasCourse, hasAll } = getCourseAccess(course)
  const { isLocked, paysWithCoins } = sale
  const showPrice = (price: Amount) => (paysWithCoins ? `${formatPrice(price)}币` : `¥${formatPrice(price)}`)

  const items = [HOME_ITEM]
  if (course.courseGiving && canGive) items.push(createGiftItem(sale.openGiftPage))
  items.push(createFavouriteItem(detail), createWriteItem(detail))

  if (sale.isConfirming) {
    items.push({
      key: 'confirming',
      variant: 'full',
      heading: CONFIRMING_RESULT,
      text: DO_NOT_PAY_AGAIN,
      isDisabled: true,
      onClick() {},
    })
    return items
  }

  if (!hasCourse && toCents(course.coursePrice) > 0) {
    items.push({
      key: 'single',
      variant: 'soft',
      heading: showPrice(course.coursePrice),
      text: '单篇购买',
      isDisabled: isLocked,
      onClick: sale.buyCourse,
    })
  }
  if (!hasAll && isPlatformCourse) {
    items.push({ key: 'vip', variant: 'full', text: '成为会员', onClick: sale.openMembershipPage })
  }
  if (!hasAll && !isPlatformCourse) {
    items.push({
      key: 'column',
      variant: 'full',
      heading: showPrice(course.columnPrice),
      text: '专栏购买',
      isDisabled: isLocked,
      onClick: sale.buyColumn,
    })
  }
  return items
}

const createGiftItem = (openGiftPage: () => unknown): BarItem => ({
  key: 'give',
  icon: 'gift',
  text: '赠送课程',
  onClick: openGiftPage,
})

const createFavouriteItem = ({ favourite }: Pick<LessonActions, 'favourite'>): BarItem => {
  const isFavourite = favourite.isFavourite.value
  return {
    key: 'favourite',
    icon: isFavourite ? 'star-fill' : 'star',
    text: isFavourite ? '已收藏' : '收藏',
    isOn: isFavourite,
    onClick: favourite.toggle,
  }
}

const createWriteItem = ({ write, kind }: Pick<LessonActions, 'write' | 'kind'>): BarItem => ({
  key: 'write',
  icon: 'note-pencil',
  text: kind.writePage.title,
  isDisabled: write.isRunning.value,
  onClick: () => write(),
})
