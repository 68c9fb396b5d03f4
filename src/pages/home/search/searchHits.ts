import { CONTENT_SOURCE } from '@/apis/contentSource'
import type { SearchHit } from '@/apis/records/catalogue'
import { openContent, openShortVideo, type ContentKindByCode } from '@/services/content'
import { contentSource } from '@/services/handovers'

const LABELS: Partial<Record<string, string>> = { course: '课程', video: '视频', audio: '音频', publicLecture: '公益' }
/** All other types are courses, except `video`. */
const KIND_BY_TYPE: ContentKindByCode = { audio: 'audio', publicLecture: 'lecture', article: 'article' }

export const getLabel = ({ type = '' }: SearchHit) => LABELS[type] ?? '图文'

export function openHit({ type = '', id }: SearchHit) {
  if (type !== 'video') return openContent(KIND_BY_TYPE[type] ?? 'course', id)
  // The search finds short videos, which belong to the video tab.
  contentSource.set({ subTypeOfResource: CONTENT_SOURCE.SEARCH, pkId: id })
  return openShortVideo({ videoId: id })
}
