import { WEEKLY_NEWS_TYPE, type WeeklyNewsEntry } from '@/apis/records/catalogue'
import { SECTION_TYPE, type HomeSection, type SectionType } from '@/apis/records/home'
import { ITEM_TYPE } from '@/apis/records/player'
import { isCurrentItem, player, type ItemRequest } from '@/store/player'
import { getContentList, type PageLink } from './listSections'

/** The sections of the home tab that contain a single recording, which plays without opening another page. */

export interface AudioSectionType {
  /** Returns `undefined` if the section is empty. */
  getCard(section: HomeSection): AudioCard | undefined
  /** The page with the whole list, which the button "全部" opens. */
  getListPage(section: HomeSection): PageLink
}

interface AudioCard {
  itemRequest: ItemRequest & { order: 'desc' }
  /** Whether the player has this item, playing or paused. */
  isCurrent(): boolean
  title?: string
  picture?: string
  publishedAt?: number
  /** Set if the server has to count the plays of this recording. */
  countedAudioId?: number
}

// The server's records

interface DailyAudio {
  audioId: number
  audioTitle?: string
  audioLogo?: string
  audioCreateTime?: number
}

export const audioSections: Partial<Record<SectionType, AudioSectionType>> = {
  [SECTION_TYPE.DAILY_AUDIO]: {
    getCard({ relevanceContent }) {
      const [audio] = getContentList<DailyAudio | undefined>(relevanceContent, 'mainAudioList')
      if (!audio) return undefined
      const item = { type: ITEM_TYPE.AUDIO, id: audio.audioId }
      return {
        itemRequest: { ...item, order: 'desc' },
        isCurrent: () => isCurrentItem(item),
        title: audio.audioTitle,
        picture: audio.audioLogo,
        publishedAt: audio.audioCreateTime,
      }
    },
    getListPage: ({ cateId }) => ['pages/home/dayClassList/dayClassList', { cateId }],
  },
  [SECTION_TYPE.WEEKLY_NEWS]: {
    getCard({ relevanceContent }) {
      const entries = getContentList<WeeklyNewsEntry>(relevanceContent, 'mainWeeklyUpdatesList')
      const firstWithRecording = entries.find(({ audioId }) => Number(audioId) > 0)
      const entry: WeeklyNewsEntry | undefined = firstWithRecording ?? entries[0]
      if (!entry) return undefined
      return {
        itemRequest: { type: ITEM_TYPE.WEEKLY_NEWS, id: entry.id, order: 'desc', resourceType: entry.type },
        // Entries of different types may have the same id, so the player identifies them by their `unid`.
        isCurrent: () => player.item?.unid === (entry.unid ?? `${entry.id}_${entry.type}`),
        title: entry.title,
        picture: entry.showImg,
        publishedAt: entry.createTime,
        countedAudioId: entry.type === WEEKLY_NEWS_TYPE.AUDIO ? entry.audioId : undefined,
      }
    },
    getListPage: ({ name }) => ['pages/home/weeklyNews/WeeklyNews', { title: name }],
  },
}
