import { RELEVANCE_TYPE, type RelevanceEntry } from '@/apis/records/chatLessons'
import type { IconName } from '@/components/icon/glyphs'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent, type ContentKind } from '@/services/content'
import { goLinkUrl } from '@/services/links'
import type { Resources } from './script'
import type { Lesson } from './useChat'

/** What a lesson links to: lists that can be played, and cards. */

/** With the player's number for each. */
export const PLAY_LISTS: Record<number, { kind: ContentKind; playAs: number }> = {
  [RELEVANCE_TYPE.AUDIO]: { kind: 'audio', playAs: 18 },
  [RELEVANCE_TYPE.COURSE]: { kind: 'course', playAs: 19 },
}
export const isPlayList = ({ type }: Resources) => type in PLAY_LISTS

interface Card {
  title?: string
  icon?: IconName
  picture?: string
  note?: string
  action?: string
  open(): unknown
}

const FIRST_FORM = 1
/** Tells the target that its visitor comes from a chat lesson. */
const source = 4

function openSelfCheck(form: number | undefined, { sharer, intro }: Lesson) {
  if (sharer) return openContent('selfCheck', form || FIRST_FORM, { promoteId: sharer, source })
  if (form === FIRST_FORM && !intro.auth) return toast('暂无权限')
  return openContent('selfCheck', form || FIRST_FORM, { from: 'mutual', source })
}

const OF_ENTRY: Partial<Record<number, (entry: RelevanceEntry, lesson: Lesson) => Card>> = {
  [RELEVANCE_TYPE.SELF_CHECK]: ({ resourceId }, lesson) => ({
    icon: 'heartbeat',
    note: '健康是你年轻时善待身体而老了以后身体给你的礼物',
    action: '立即检测',
    open: () => openSelfCheck(resourceId, lesson),
  }),
  [RELEVANCE_TYPE.STRATEGY]: ({ resourceId }) => ({
    icon: 'chalkboard-teacher',
    note: '和大家一起，把知道变成做到',
    action: '立即加入',
    open: () => openContent('strategy', resourceId),
  }),
  [RELEVANCE_TYPE.LINK]: ({ relevanceLink = '' }) => ({
    icon: 'link',
    action: '点击查看',
    open: () => goLinkUrl(relevanceLink),
  }),
  [RELEVANCE_TYPE.GOODS]: ({ resourceId, relevanceLink }) => ({
    picture: relevanceLink,
    open: () => openContent('goods', resourceId),
  }),
}
const FIXED: Partial<Record<number, Card>> = {
  [RELEVANCE_TYPE.DIET]: {
    icon: 'bowl-food',
    title: '饮食｜学会健康饮食',
    open: () => push('pages/dietPlan/dietHome/DietHome', { source }),
  },
  [RELEVANCE_TYPE.SMALL_TARGETS]: {
    icon: 'target',
    title: '坚持打卡健康常伴',
    open: () => push('pages/home/smallTarget/SmallTarget', { source }),
  },
}

export function cardsOf({ type, entries }: Resources, lesson: Lesson): Card[] {
  const fixed = FIXED[type]
  const cardOf = OF_ENTRY[type]
  if (fixed) return [fixed]
  return cardOf ? entries.map((entry) => ({ title: entry.relevanceTitle, ...cardOf(entry, lesson) })) : []
}
