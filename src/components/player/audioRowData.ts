import type { ITEM_TYPE } from '@/apis/records/player'
import type { ItemId } from '@/store/player'
import type { CodeOf } from '@/utils/codes'

/** A row in a list of recordings, for `AudioRow`. */
export interface AudioRowData {
  id: ItemId
  type: CodeOf<typeof ITEM_TYPE>
  /** The order of the list in which the player continues after this item. */
  order: 'asc' | 'desc'
  title: string
  date?: string | number
  /** From 10,000 on, a rounded text such as `1.2万`. */
  playCount: number | string
  /** The URL of the recording. Without it, the row can't be played. */
  src?: string
  /** Whether the lesson also has a video. */
  hasVideo?: boolean
  /** Whether the user may study the lesson to the end, because its column is free or bought. */
  isAvailable?: boolean
  /** Whether the user has listened to the recording before. */
  wasPlayed?: boolean
}
