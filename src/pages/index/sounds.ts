import { SECTION, type HomeSection, type SectionType } from '@/apis/records/home'
import { isCurrent, player, type Wanted } from '@/store/player'
import { listIn, type Target } from './lists'

/** The sections that are listened to in place: each offers the first entry of its list that can be heard. */

interface Sound {
  wanted: Wanted & { order: 'desc' }
  /** Whether it is in the player. */
  isCurrent(): boolean
  title?: string
  picture?: string
  date?: number
  /** The recording whose plays this card counts itself. */
  counts?: number
}
export interface SoundKind {
  first(section: HomeSection): Sound | undefined
  more(section: HomeSection): Target
}

interface Minute {
  audioId: number
  audioTitle?: string
  audioLogo?: string
  audioCreateTime?: number
}
interface Update {
  id: number
  type: number
  /** Without one it is a film or a text alone. */
  audioId?: number
  /** What the player calls it among the news. */
  unid?: string
  title?: string
  showImg?: string
  createTime?: number
}

const MINUTE = 3
const NEWS = 29
const AUDIO = 3 // among the news

export const sounds: Partial<Record<SectionType, SoundKind>> = {
  [SECTION.MINUTES]: {
    first({ relevanceContent }) {
      const [one] = listIn<Minute>(relevanceContent, 'mainAudioList')
      return (
        one && {
          wanted: { type: MINUTE, id: one.audioId, order: 'desc' },
          isCurrent: () => isCurrent({ type: MINUTE, id: one.audioId }),
          title: one.audioTitle,
          picture: one.audioLogo,
          date: one.audioCreateTime,
        }
      )
    },
    more: ({ cateId }) => ['pages/home/dayClassList/dayClassList', { cateId }],
  },
  [SECTION.NEWS]: {
    first({ relevanceContent }) {
      const updates = listIn<Update>(relevanceContent, 'mainWeeklyUpdatesList')
      const one = updates.find(({ audioId }) => Number(audioId) > 0) ?? updates[0]
      return (
        one && {
          wanted: { type: NEWS, id: one.id, order: 'desc', resourceType: one.type },
          isCurrent: () => player.item?.unid === (one.unid ?? `${one.id}_${one.type}`),
          title: one.title,
          picture: one.showImg,
          date: one.createTime,
          counts: one.type === AUDIO ? one.audioId : undefined,
        }
      )
    },
    more: ({ name }) => ['pages/home/weeklyNews/WeeklyNews', { title: name }],
  },
}
