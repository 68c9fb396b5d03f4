import type { ItemId } from '@/store/player'

/** A row in a list of recordings, for `AudioRow`. */
export interface AudioRowData {
  id: ItemId
  /** The item's type, one of `ITEM_TYPE`. */
  type: number
  /** The order of the list in which the player continues after this item. */
  order: 'asc' | 'desc'
  title: string
  date?: string | number
  /** From 10,000 on, a rounded text such as `1.2万`. */
  playCount: number | string
  /** The URL of the recording. Without it, the row can't be played. */
  src?: string
  /** The lesson also has a video. */
  hasVideo?: boolean
  /** The user may study the lesson to the end, because its column is free or bought. */
  isAvailable?: boolean
  /** The user has listened to it before. */
  wasPlayed?: boolean
}
