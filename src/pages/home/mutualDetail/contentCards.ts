/** The cards that lead from a chat lesson to other pages, such as a class or a product. */

import { LINKED_CONTENT_TYPE, type LinkedItem } from '@/apis/records/chatLessons'
import type { IconName } from '@/components/icon/glyphs'
import { MAIN_FORM_ID } from '@/features/selfCheck/routes'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { followLink } from '@/services/links'
import type { LinkedContentLine } from './chatLines'
import type { Lesson } from './useLesson'

/** Every card has either an icon or a picture. */
interface Card {
  title?: string
  icon?: IconName
  picture?: string
  note?: string
  /** The text of a button. Without it, the card has an arrow. */
  buttonText?: string
  /** Opens the page to which the card leads. */
  open(): unknown
}

/** The server's code for users who come from a chat lesson. The opened pages send it with their requests. */
const CHAT_LESSON_SOURCE = 4

/** With this `from` in its query, the page of the self-check doesn't offer to check a friend. */
const FROM_OTHER_FEATURE = 'mutual'

/** For each type of linked content, a function that creates the card of one item. */
const CARD_CREATORS: Partial<Record<number, (item: LinkedItem, lesson: Lesson) => Card>> = {
  [LINKED_CONTENT_TYPE.SELF_CHECK]: ({ resourceId }, lesson) => ({
    icon: 'heartbeat',
    note: '健康是你年轻时善待身体而老了以后身体给你的礼物',
    buttonText: '立即检测',
    open: () => openSelfCheck(resourceId, lesson),
  }),
  [LINKED_CONTENT_TYPE.CLASS]: ({ resourceId }) => ({
    icon: 'chalkboard-teacher',
    note: '和大家一起，把知道变成做到',
    buttonText: '立即加入',
    open: () => openContent('practicalClass', resourceId),
  }),
  [LINKED_CONTENT_TYPE.LINK]: ({ relevanceLink: url = '' }) => ({
    icon: 'link',
    buttonText: '点击查看',
    open: () => followLink(url),
  }),
  // For goods, the field `relevanceLink` contains the picture.
  [LINKED_CONTENT_TYPE.GOODS]: ({ resourceId, relevanceLink: picture }) => ({
    picture,
    open: () => openContent('goods', resourceId),
  }),
}

/** These types always have the same single card, whatever items the server sends. */
const FIXED_CARDS: Partial<Record<number, Card>> = {
  [LINKED_CONTENT_TYPE.DIET]: {
    icon: 'bowl-food',
    title: '饮食｜学会健康饮食',
    open: () => push('pages/dietPlan/dietHome/DietHome', { source: CHAT_LESSON_SOURCE }),
  },
  [LINKED_CONTENT_TYPE.GOALS]: {
    icon: 'target',
    title: '坚持打卡健康常伴',
    open: () => push('pages/home/smallTarget/SmallTarget', { source: CHAT_LESSON_SOURCE }),
  },
}

/** Returns the cards for linked content. There are none if this version of the app doesn't know the type. */
export function getCards({ type, items }: LinkedContentLine, lesson: Lesson): Card[] {
  const fixedCard = FIXED_CARDS[type]
  if (fixedCard) return [fixedCard]
  const createCard = CARD_CREATORS[type]
  if (!createCard) return []
  return items.map((item) => ({ title: item.relevanceTitle, ...createCard(item, lesson) }))
}

function openSelfCheck(linkedFormId: number | undefined, { sharer, intro }: Lesson) {
  // Only a link to the main form by its id requires the permission. Users who have come by a shared link never need it.
  const needsPermission = !sharer && linkedFormId === Number(MAIN_FORM_ID)
  if (needsPermission && !intro.auth) {
    toast('暂无权限')
    return
  }
  const origin = sharer ? { promoteId: sharer.userId } : { from: FROM_OTHER_FEATURE }
  return openContent('selfCheck', linkedFormId || MAIN_FORM_ID, { ...origin, source: CHAT_LESSON_SOURCE })
}
