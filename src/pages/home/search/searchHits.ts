import { CONTENT_SOURCE, contentSource } from '@/apis/contentSource'
import type { SearchHit } from '@/apis/records/catalogue'
import { openContent, type ContentKindByCode } from '@/services/content'
import { openShortVideo } from '@/services/shortVideos'

const LABELS: Partial<Record<string, string>> = {
  course: '课程',
  video: '视频',
  audio: '音频',
  publicLecture: '公益',
  article: '图文',
}

/** All other types are courses. */
const CONTENT_KINDS: ContentKindByCode = {
  audio: 'audio',
  publicLecture: 'lecture',
  article: 'article',
}

export const getTypeLabel = ({ type = '' }: SearchHit) => LABELS[type] ?? LABELS.article

export function openHit({ type = '', id }: SearchHit) {
  if (type !== 'video') return openContent(CONTENT_KINDS[type] ?? 'course', id)
  // These are short videos, which belong to the video tab.
  contentSource.set({ subTypeOfResource: CONTENT_SOURCE.SEARCH, pkId: id })
  return openShortVideo({ videoId: id })
}
