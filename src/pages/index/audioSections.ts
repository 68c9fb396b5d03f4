/**
 * The sections of the home tab that show a single recording. The user can play it without opening another page. Here,
 * the server's records become cards for `AudioSection`.
 */

import type { ServerTime } from '@/apis/records/common'
import { SECTION_TYPE, type HomeSection, type SectionType } from '@/apis/records/home'
import { ITEM_TYPE } from '@/apis/records/player'
import { WEEKLY_NEWS_TYPE } from '@/apis/records/weeklyNews'
import { isCurrentItem, player, type ItemRequest } from '@/store/player'
import { toList } from '@/utils/lists'
import type { PageLink } from './listSections'

export interface AudioSectionConfig {
  /** Returns the card of the section, or `undefined` if the section is empty. */
  getCard(section: HomeSection): AudioCard | undefined
  /** The page with the whole list, which the button "全部" opens. */
  getListPage(section: HomeSection): PageLink
}

interface AudioCard {
  itemRequest: ItemRequest
  /** Whether the player has this item, playing or paused. */
  isCurrent(): boolean
  title?: string
  picture?: string
  publishedAt?: ServerTime
  /** If this is set, the home tab tells the server about each play, with this id. */
  playReportId?: number
}

export const audioSectionConfigs: Partial<Record<SectionType, AudioSectionConfig>> = {
  [SECTION_TYPE.DAILY_AUDIO]: {
    getCard: getDailyAudioCard,
    getListPage: ({ cateId }) => ['pages/home/dayClassList/dayClassList', { cateId }],
  },
  [SECTION_TYPE.WEEKLY_NEWS]: {
    getCard: getWeeklyNewsCard,
    getListPage: ({ name }) => ['pages/home/weeklyNews/WeeklyNews', { title: name }],
  },
}

/** The order in which the player goes on after the recording: with the next older one. */
const PLAY_ORDER = 'desc'

function getDailyAudioCard({ relevanceContent }: HomeSection): AudioCard | undefined {
  const audio = relevanceContent?.mainAudioList?.at(0)
  if (!audio) return undefined
  const item = { type: ITEM_TYPE.AUDIO, id: audio.audioId }
  return {
    itemRequest: { ...item, order: PLAY_ORDER },
    isCurrent: () => isCurrentItem(item),
    title: audio.audioTitle,
    picture: audio.audioLogo,
    publishedAt: audio.audioCreateTime,
  }
}

function getWeeklyNewsCard({ relevanceContent }: HomeSection): AudioCard | undefined {
  const entries = toList(relevanceContent?.mainWeeklyUpdatesList)
  const firstWithRecording = entries.find(({ audioId = 0 }) => audioId > 0)
  // If there is no recording at all, the section still shows what is new. A tap on the entry then says that it has none.
  const entry = firstWithRecording ?? entries.at(0)
  if (!entry) return undefined
  // The player may have the entry under another id. But its `unid` always consists of the entry's id and type.
  const unid = `${entry.id}_${entry.type}`
  return {
    itemRequest: { type: ITEM_TYPE.WEEKLY_NEWS, id: entry.id, order: PLAY_ORDER, resourceType: entry.type },
    isCurrent: () => player.item?.unid === unid,
    title: entry.title,
    picture: entry.showImg,
    publishedAt: entry.createTime,
    // Each tap on a short audio lesson counts as a play. Other lessons only count once the player has started them.
    playReportId: entry.type === WEEKLY_NEWS_TYPE.AUDIO ? entry.audioId : undefined,
  }
}
