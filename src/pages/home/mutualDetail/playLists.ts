import { LINKED_CONTENT_TYPE } from '@/apis/records/chatLessons'
import { ITEM_TYPE } from '@/apis/records/player'
import type { ContentKind } from '@/services/content'
import type { LinkedContentLine } from './chatLines'

/** The types of linked content that the chat shows as a list with play buttons. */
export const PLAY_LISTS: Partial<Record<number, { contentKind: ContentKind; playerType: number }>> = {
  [LINKED_CONTENT_TYPE.AUDIO]: { contentKind: 'audio', playerType: ITEM_TYPE.LISTED_AUDIO },
  [LINKED_CONTENT_TYPE.COURSE]: { contentKind: 'course', playerType: ITEM_TYPE.LISTED_COURSE },
}

export const isPlayList = ({ type }: LinkedContentLine) => type in PLAY_LISTS
