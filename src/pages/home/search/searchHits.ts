import { CONTENT_SOURCE, contentSource } from '@/apis/contentSource'
import type { SearchHit } from '@/apis/records/search'
import { openContent, type ContentKindByCode } from '@/services/content'
import { openShortVideo } from '@/services/shortVideos'

/** The names of the kinds of lessons, by the `type` of the search result. */
const LABELS: Partial<Record<string, string>> = {
  course: '课程',
  video: '视频',
  audio: '音频',
  publicLecture: '公益',
  article: '图文',
}

/** All other types are courses, except `video`. */
const CONTENT_KINDS: ContentKindByCode = {
  audio: 'audio',
  publicLecture: 'lecture',
  article: 'article',
}

export const getTypeLabel = ({ type = '' }: SearchHit) => LABELS[type] ?? LABELS.article

export function openHit({ type = '', id }: SearchHit) {
  if (type === 'video') {
    // These are short videos, which belong to the video tab. When the user writes a message about one, the server
    // learns that they have found it by a search.
    contentSource.set({ subTypeOfResource: CONTENT_SOURCE.SEARCH, pkId: id })
    return openShortVideo({ videoId: id })
  }
  const kind = CONTENT_KINDS[type] ?? 'course'
  return openContent(kind, id)
}
