import { HIGHLIGHTS, type ShortVideoItem, type ShortVideoPage } from '@/apis/records/videos'
import type { Paged } from '@/habits'

/** A video in its list. Lost ones all have the id 0, so the key tells them apart. */
export interface Video extends ShortVideoItem {
  id: number
  key: number | string
}

export interface VideoList extends Paged<Video> {
  /** Whether the viewer may open the first self-check form, as the last answer said. */
  mayCheck(): boolean
  /** Asks for the film's addresses anew: the server signs them for a while only. */
  renew(video: Video): Promise<void>
}

export const videosOf = ({ videoRecommendPojoList: items = [] }: ShortVideoPage, page: number): Video[] =>
  items.map((item, place) => (item?.id ? { ...item, id: item.id, key: item.id } : { id: 0, key: `${page}-${place}` }))

/** What favourites and comments call a video. */
export type VideoWord = 'video' | 'excellentVideo'
export const wordOf = (videoType?: number): VideoWord => (videoType === HIGHLIGHTS ? 'excellentVideo' : 'video')

/** How the three pagers differ. */
export interface Manner {
  cards: boolean
  /** Liking and sharing need an account with a phone, as keeping and commenting always do. */
  gated: boolean
  /** After a swipe the member no longer came by the search. */
  swipeEndsSource: boolean
  /** The list is what the member keeps: a video that they give up leaves it on the server. */
  ofKept?: true
  /** Who says whether the member may write: the server when asked, or the list of comments. */
  barredBy: 'check' | 'list'
}

export const MANNERS = {
  tab: { cards: true, gated: true, swipeEndsSource: true, barredBy: 'check' },
  classRun: { cards: false, gated: false, swipeEndsSource: true, barredBy: 'list' },
  favourites: { cards: true, gated: false, swipeEndsSource: false, ofKept: true, barredBy: 'check' },
} satisfies Record<string, Manner>
