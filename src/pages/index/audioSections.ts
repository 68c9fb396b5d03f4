/**
 * The sections of the home tab that show a single recording. The user can play it without opening another page. Here,
 * the server's records become cards for `AudioSection`.
 */

import type { ServerTime } from '@/apis/records/common'
import { SECTION_TYPE, type HomeSection, type SectionType } from '@/apis/records/home'
import { ITEM_TYPE } from '@/apis/records/player'
import { WEEKLY_NEWS_TYPE } from '@/apis/records/weeklyNews'
import { isCurrentItem, player, type ItemRequest } from '@/store/player'
import type { PageLink } from './listSections'
import { getContentList } from './sectionContent'

export interface AudioSectionConfig {
  /** Returns `undefined` if the section is empty. */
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
  /** The id with which each play has to be reported. Missing if the plays of this recording aren't reported. */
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

// After either recording, the player continues with the next older one (`order: 'desc'`).

function getDailyAudioCard({ relevanceContent }: HomeSection): AudioCard | undefined {
  const audio = getContentList(relevanceContent, 'mainAudioList').at(0)
  if (!audio) return undefined
  const item = { type: ITEM_TYPE.AUDIO, id: audio.audioId }
  return {
    itemRequest: { ...item, order: 'desc' },
    isCurrent: () => isCurrentItem(item),
    title: audio.audioTitle,
    picture: audio.audioLogo,
    publishedAt: audio.audioCreateTime,
  }
}

function getWeeklyNewsCard({ relevanceContent }: HomeSection): AudioCard | undefined {
  const entries = getContentList(relevanceContent, 'mainWeeklyUpdatesList')
  const firstWithRecording = entries.find(({ audioId }) => Number(audioId) > 0)
  const entry = firstWithRecording ?? entries.at(0)
  if (!entry) return undefined
  // Entries of different types may have the same id, so the player identifies them by their `unid`.
  const unid = entry.unid ?? `${entry.id}_${entry.type}`
  return {
    itemRequest: { type: ITEM_TYPE.WEEKLY_NEWS, id: entry.id, order: 'desc', resourceType: entry.type },
    isCurrent: () => player.item?.unid === unid,
    title: entry.title,
    picture: entry.showImg,
    publishedAt: entry.createTime,
    playReportId: entry.type === WEEKLY_NEWS_TYPE.AUDIO ? entry.audioId : undefined,
  }
}
