import { SECTION, type HomeSection, type SectionType } from '@/apis/records/home'
import { ITEM_TYPE } from '@/apis/records/player'
import { isCurrentItem, player, type ItemRequest } from '@/store/player'
import { getContentList, type PageLink } from './listSections'

/** The sections of the home tab that play an audio directly. Each shows one entry, while "全部" leads to the whole list. */

export interface AudioSectionType {
  /** Returns nothing if the section is empty. */
  getCard(section: HomeSection): AudioCard | undefined
  getMoreLink(section: HomeSection): PageLink
}

interface AudioCard {
  itemRequest: ItemRequest & { order: 'desc' }
  /** Whether the player has this item, playing or paused. */
  isCurrent(): boolean
  title?: string
  picture?: string
  publishedAt?: number
  /** If set, the home tab has to report the play of this audio to the server. */
  reportedAudioId?: number
}

interface DailyMinute {
  audioId: number
  audioTitle?: string
  audioLogo?: string
  audioCreateTime?: number
}
interface NewsEntry {
  id: number
  type: number
  /** Missing if the entry is a video or has only a text. */
  audioId?: number
  /** By this id the player knows the entry. */
  unid?: string
  title?: string
  showImg?: string
  createTime?: number
}

/** The `type` of news entries that are an audio. */
const AUDIO_NEWS = 3

export const audioSections: Partial<Record<SectionType, AudioSectionType>> = {
  [SECTION.MINUTES]: {
    getCard({ relevanceContent }) {
      const [minute] = getContentList<DailyMinute | undefined>(relevanceContent, 'mainAudioList')
      if (!minute) return undefined
      const item = { type: ITEM_TYPE.AUDIO, id: minute.audioId }
      return {
        itemRequest: { ...item, order: 'desc' },
        isCurrent: () => isCurrentItem(item),
        title: minute.audioTitle,
        picture: minute.audioLogo,
        publishedAt: minute.audioCreateTime,
      }
    },
    getMoreLink: ({ cateId }) => ['pages/home/dayClassList/dayClassList', { cateId }],
  },
  [SECTION.NEWS]: {
    getCard({ relevanceContent }) {
      const entries = getContentList<NewsEntry>(relevanceContent, 'mainWeeklyUpdatesList')
      const firstAudio = entries.find(({ audioId }) => Number(audioId) > 0)
      const entry: NewsEntry | undefined = firstAudio ?? entries[0]
      if (!entry) return undefined
      return {
        itemRequest: { type: ITEM_TYPE.WEEKLY_NEWS, id: entry.id, order: 'desc', resourceType: entry.type },
        isCurrent: () => player.item?.unid === (entry.unid ?? `${entry.id}_${entry.type}`),
        title: entry.title,
        picture: entry.showImg,
        publishedAt: entry.createTime,
        reportedAudioId: entry.type === AUDIO_NEWS ? entry.audioId : undefined,
      }
    },
    getMoreLink: ({ name }) => ['pages/home/weeklyNews/WeeklyNews', { title: name }],
  },
}
