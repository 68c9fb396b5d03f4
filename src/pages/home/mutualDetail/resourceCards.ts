import { LINKED_CONTENT_TYPE, type LinkedItem } from '@/apis/records/chatLessons'
import { ITEM_TYPE } from '@/apis/records/player'
import type { IconName } from '@/components/icon/glyphs'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent, type ContentKind } from '@/services/content'
import { goLinkUrl } from '@/services/links'
import type { Resources } from './chatLines'
import type { Lesson } from './useLesson'

/** Lists of lessons that can be played. `playerType` is the type of the lessons in the player. */
export const PLAY_LISTS: Partial<Record<number, { kind: ContentKind; playerType: number }>> = {
  [LINKED_CONTENT_TYPE.AUDIO]: { kind: 'audio', playerType: ITEM_TYPE.LISTED_AUDIO },
  [LINKED_CONTENT_TYPE.COURSE]: { kind: 'course', playerType: ITEM_TYPE.LISTED_COURSE },
}
export const isPlayList = ({ type }: Resources) => type in PLAY_LISTS

/** Opens another page. Every card has either an icon or a picture. */
interface Card {
  title?: string
  icon?: IconName
  picture?: string
  note?: string
  /** The text of a button. */
  buttonText?: string
  open(): unknown
}

/** Tells the opened page that the user comes from a chat lesson. */
const SOURCE = 4

const createEntryCard: Partial<Record<number, (entry: LinkedItem, lesson: Lesson) => Card>> = {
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
    open: () => goLinkUrl(url),
  }),
  [LINKED_CONTENT_TYPE.GOODS]: ({ resourceId, relevanceLink: picture }) => ({
    picture,
    open: () => openContent('goods', resourceId),
  }),
}

/** These resources have no entries, but always the same card. */
const FIXED_CARDS: Partial<Record<number, Card>> = {
  [LINKED_CONTENT_TYPE.DIET]: {
    icon: 'bowl-food',
    title: '饮食｜学会健康饮食',
    open: () => push('pages/dietPlan/dietHome/DietHome', { source: SOURCE }),
  },
  [LINKED_CONTENT_TYPE.GOALS]: {
    icon: 'target',
    title: '坚持打卡健康常伴',
    open: () => push('pages/home/smallTarget/SmallTarget', { source: SOURCE }),
  },
}

/** Returns no cards for types of resources that this version of the app doesn't know. */
export function getCards({ type, entries }: Resources, lesson: Lesson): Card[] {
  const fixedCard = FIXED_CARDS[type]
  if (fixedCard) return [fixedCard]
  const createCard = createEntryCard[type]
  if (!createCard) return []
  return entries.map((entry) => ({ title: entry.relevanceTitle, ...createCard(entry, lesson) }))
}

const FIRST_FORM_ID = 1

function openSelfCheck(formId: number | undefined, { sharer, intro }: Lesson) {
  const id = formId || FIRST_FORM_ID
  if (sharer) return openContent('selfCheck', id, { promoteId: sharer.userId, source: SOURCE })
  // Only the first form needs a permission, and only if the lesson names it.
  const mayOpen = formId !== FIRST_FORM_ID || intro.auth
  if (!mayOpen) return toast('暂无权限')
  return openContent('selfCheck', id, { from: 'mutual', source: SOURCE })
}
