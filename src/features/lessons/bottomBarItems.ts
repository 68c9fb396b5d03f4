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

/** The parts of a `LessonDetail` that the buttons need. */
interface BarDetail {
  kind: { writePage: { title: string }; favoriteType?: string }
  actions: {
    write: Action<[], unknown>
    favorite: { isFavorite: { value: boolean }; toggle: () => unknown }
  }
}

/** How the user can buy a course, or give it to friends. */
export interface CourseSale {
  /** Nothing can be bought now: prices are being loaded, or a payment is running. */
  isLocked?: boolean
  /** The user has paid, but the server doesn't know it yet. */
  isConfirming?: boolean
  usesCoins?: boolean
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
export function getLessonBar(detail: BarDetail): BarItem[] {
  const items = [HOME_ITEM]
  if (detail.kind.favoriteType) items.push(createFavoriteItem(detail))
  items.push(createWriteItem(detail))
  return items
}

/** The buttons below the lessons of training camps and gift packages. */
export const getSeriesBar = (detail: BarDetail, openCatalogue: () => unknown): BarItem[] => [
  HOME_ITEM,
  { key: 'catalogue', icon: 'list', text: '课程目录', onClick: openCatalogue },
  createWriteItem(detail),
]

/** The buttons below the courses of a team. Without `openGiftPage`, the course can't be given to friends. */
export function getTeamBar(detail: BarDetail, openGiftPage?: () => unknown): BarItem[] {
  const items = [HOME_ITEM]
  if (openGiftPage) items.push(createGiftItem(openGiftPage))
  items.push(createWriteItem(detail))
  return items
}

/** The buttons below the courses of the platform and its teachers. They offer what the user hasn't bought yet. */
export function getCourseBar(detail: BarDetail, course: CourseRecord, sale: CourseSale): BarItem[] {
  const items = [HOME_ITEM]
  if (course.courseGiving && getCourseAccess(course).canGive) items.push(createGiftItem(sale.openGiftPage))
  items.push(createFavoriteItem(detail), createWriteItem(detail))
  items.push(...(sale.isConfirming ? [CONFIRMING_ITEM] : getSaleItems(course, sale)))
  return items
}

const CONFIRMING_ITEM: BarItem = {
  key: 'confirming',
  variant: 'full',
  heading: CONFIRMING_RESULT,
  text: DO_NOT_PAY_AGAIN,
  isDisabled: true,
  onClick() {},
}

function getSaleItems(course: CourseRecord, sale: CourseSale): BarItem[] {
  const { isPlatformCourse, hasCourse, hasAll } = getCourseAccess(course)
  const showPrice = (price: Amount) => (sale.usesCoins ? `${formatPrice(price)}币` : `¥${formatPrice(price)}`)
  const items: BarItem[] = []

  if (!hasCourse && toCents(course.coursePrice) > 0) {
    items.push({
      key: 'single',
      variant: 'soft',
      heading: showPrice(course.coursePrice),
      text: '单篇购买',
      isDisabled: sale.isLocked,
      onClick: sale.buyCourse,
    })
  }
  if (hasAll) return items

  // Columns of the platform are part of the membership. Those of teachers are sold by themselves.
  if (isPlatformCourse) {
    items.push({ key: 'vip', variant: 'full', text: '成为会员', onClick: sale.openMembershipPage })
  } else {
    items.push({
      key: 'column',
      variant: 'full',
      heading: showPrice(course.columnPrice),
      text: '专栏购买',
      isDisabled: sale.isLocked,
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

function createFavoriteItem({ actions: { favorite } }: BarDetail): BarItem {
  const isFavorite = favorite.isFavorite.value
  return {
    key: 'favorite',
    icon: isFavorite ? 'star-fill' : 'star',
    text: isFavorite ? '已收藏' : '收藏',
    isOn: isFavorite,
    onClick: favorite.toggle,
  }
}

const createWriteItem = ({ kind, actions: { write } }: BarDetail): BarItem => ({
  key: 'write',
  icon: 'note-pencil',
  text: kind.writePage.title,
  isDisabled: write.isRunning.value,
  onClick: () => write(),
})
