/** The buttons of `BottomBar`, which depend on the kind of lesson and on what the user has bought. */

import type { CourseRecord } from '@/apis/records/lessons'
import type { IconName } from '@/components/icon/glyphs'
import type { Action } from '@/composables'
import { relaunch } from '@/navigation'
import { CONFIRMING_RESULT, DO_NOT_PAY_AGAIN } from '@/services/purchase'
import { formatPrice, toCents, type Amount } from '@/utils/prices'
import { getCourseAccess } from './courseAccess'

export interface BarButton {
  key: string
  text: string
  icon?: IconName
  /** For buttons that sell something. `full` stands out more. */
  variant?: 'soft' | 'full'
  /** Larger text above `text`, usually a price. */
  heading?: string
  /** Whether the button is on. Only for buttons that switch something on and off. */
  isOn?: boolean
  isDisabled?: boolean
  onClick(): unknown
}

/** The parts of a `LessonDetail` that the buttons need. */
interface BarLessonDetail {
  kind: { writePage: { title: string }; favoriteType?: string }
  actions: {
    writeMessage: Action<[], unknown>
    favorite: { isFavorite: { value: boolean }; toggle: () => unknown }
  }
}

/** How the user can buy a course, or give it to friends. */
export interface CourseSale {
  /** Whether the user can't pay on this page now, because prices are being loaded or a payment is running. */
  isLocked?: boolean
  /** Whether the user has paid, but the server doesn't know it yet. */
  isConfirming?: boolean
  usesCoins?: boolean
  openGiftPage(): unknown
  openMembershipPage(): unknown
  buyCourse(): unknown
  /** Buys all courses of the column. */
  buyColumn(): unknown
}

const HOME_BUTTON: BarButton = {
  key: 'home',
  icon: 'squares-four',
  text: '学习更多',
  onClick: () => relaunch('pages/index/Index'),
}

const CONFIRMING_BUTTON: BarButton = {
  key: 'confirming',
  variant: 'full',
  heading: CONFIRMING_RESULT,
  text: DO_NOT_PAY_AGAIN,
  isDisabled: true,
  onClick() {},
}

/** The buttons below articles, audio lessons, videos and lectures. */
export function getLessonButtons(detail: BarLessonDetail): BarButton[] {
  const buttons = [HOME_BUTTON]
  if (detail.kind.favoriteType) buttons.push(createFavoriteButton(detail))
  buttons.push(createWriteButton(detail))
  return buttons
}

/** The buttons below lessons that belong to a series: a training camp or a gift package. */
export function getSeriesButtons(detail: BarLessonDetail, openCatalogue: () => unknown): BarButton[] {
  const catalogueButton: BarButton = { key: 'catalogue', icon: 'list', text: '课程目录', onClick: openCatalogue }
  return [HOME_BUTTON, catalogueButton, createWriteButton(detail)]
}

/** The buttons below the courses of a team. Without `openGiftPage`, the course can't be given to friends. */
export function getTeamButtons(detail: BarLessonDetail, openGiftPage?: () => unknown): BarButton[] {
  const buttons = [HOME_BUTTON]
  if (openGiftPage) buttons.push(createGiftButton(openGiftPage))
  buttons.push(createWriteButton(detail))
  return buttons
}

/** The buttons below the courses of the platform and its teachers. They offer what the user hasn't bought yet. */
export function getCourseButtons(detail: BarLessonDetail, course: CourseRecord, sale: CourseSale): BarButton[] {
  const buttons = [HOME_BUTTON]
  const isGiftable = course.courseGiving && getCourseAccess(course).canGive
  if (isGiftable) buttons.push(createGiftButton(sale.openGiftPage))
  buttons.push(createFavoriteButton(detail), createWriteButton(detail))
  if (sale.isConfirming) buttons.push(CONFIRMING_BUTTON)
  else buttons.push(...getSaleButtons(course, sale))
  return buttons
}

function getSaleButtons(course: CourseRecord, sale: CourseSale): BarButton[] {
  const { isPlatformCourse, hasCourse, hasNothingLeftToBuy } = getCourseAccess(course)
  const buttons: BarButton[] = []
  if (!hasCourse && toCents(course.coursePrice) > 0) buttons.push(createBuyCourseButton(course, sale))
  if (!hasNothingLeftToBuy) {
    // The membership includes the platform's columns. The column of a teacher has to be bought on its own.
    buttons.push(isPlatformCourse ? createMembershipButton(sale) : createBuyColumnButton(course, sale))
  }
  return buttons
}

const createBuyCourseButton = (course: CourseRecord, sale: CourseSale): BarButton => ({
  key: 'buyCourse',
  variant: 'soft',
  heading: formatSalePrice(course.coursePrice, sale),
  text: '单篇购买',
  isDisabled: sale.isLocked,
  onClick: sale.buyCourse,
})

const createBuyColumnButton = (course: CourseRecord, sale: CourseSale): BarButton => ({
  key: 'buyColumn',
  variant: 'full',
  heading: formatSalePrice(course.columnPrice, sale),
  text: '专栏购买',
  isDisabled: sale.isLocked,
  onClick: sale.buyColumn,
})

/** Never disabled, because it only opens another page. */
const createMembershipButton = (sale: CourseSale): BarButton => ({
  key: 'membership',
  variant: 'full',
  text: '成为会员',
  onClick: sale.openMembershipPage,
})

function formatSalePrice(price: Amount, { usesCoins }: CourseSale): string {
  const amount = formatPrice(price)
  return usesCoins ? `${amount}币` : `¥${amount}`
}

const createGiftButton = (openGiftPage: () => unknown): BarButton => ({
  key: 'gift',
  icon: 'gift',
  text: '赠送课程',
  onClick: openGiftPage,
})

function createFavoriteButton({ actions: { favorite } }: BarLessonDetail): BarButton {
  const isFavorite = favorite.isFavorite.value
  return {
    key: 'favorite',
    icon: isFavorite ? 'star-fill' : 'star',
    text: isFavorite ? '已收藏' : '收藏',
    isOn: isFavorite,
    onClick: favorite.toggle,
  }
}

const createWriteButton = ({ kind, actions: { writeMessage } }: BarLessonDetail): BarButton => ({
  key: 'write',
  icon: 'note-pencil',
  text: kind.writePage.title,
  isDisabled: writeMessage.isLocked.value,
  onClick: () => writeMessage(),
})
