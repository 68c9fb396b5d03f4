import type { SearchHit } from '@/apis/records/catalogue'
import { CAME_BY, noteCameBy, openContent, openShortVideo, type Numbering } from '@/services/content'

const TAGS: Partial<Record<string, string>> = { course: '课程', video: '视频', audio: '音频', publicLecture: '公益' }
const KINDS: Numbering = { audio: 'audio', publicLecture: 'lecture', article: 'article' }

export const tagOf = ({ type = '' }: SearchHit) => TAGS[type] ?? '图文'

/** The search's videos are the short ones. What it doesn't know, it takes for a course. */
export function openHit({ type = '', id }: SearchHit) {
  if (type !== 'video') return openContent(KINDS[type] ?? 'course', id)
  noteCameBy(CAME_BY.SEARCH, id)
  return openShortVideo({ videoId: id })
}
