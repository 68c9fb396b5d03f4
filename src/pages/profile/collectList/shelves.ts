import type { FavoritesListReply } from '@/apis/records/account'
import type { AudioRowData } from '@/components/player/useLastLearned'
import { push } from '@/navigation'
import { openContent, type ContentKind } from '@/services/content'
import { tenThousand } from '@/utils/numbers'
import { shortenFrom } from '@/utils/shorten'

export interface Favourite extends AudioRowData {
  id: number
  cover?: string
}

/** One tab of the favourites. */
export interface Shelf {
  title: string
  /** What the server calls its kind. */
  type: string
  /** Rows with a picture; the others can be played. */
  pictured?: true
  /** Isn't loaded again when the tabs change. */
  keepsPlace?: true
  countAs?: 'audio'
  rows(answer: FavoritesListReply): Favourite[] | undefined
  open(id: number): unknown
}

/** The player's numbers for what is heard out of the favourites. */
const PLAY = { course: 5, article: 6, audio: 7, lecture: 8 } as const
const FILM_TITLE_LENGTH = 32

const row = (kind: keyof typeof PLAY, id: number, title = '', reads = 0): Favourite => ({
  id,
  title,
  type: PLAY[kind],
  order: 'desc',
  counts: tenThousand(reads),
})
const opener = (kind: keyof typeof PLAY & ContentKind) => (id: number) => openContent(kind, id, { typeId: PLAY[kind] })

const articles: Shelf['rows'] = ({ articlePageInfo }) =>
  articlePageInfo?.articleList?.map((one) => ({
    ...row('article', one.articleId, one.articleTitle, one.articleReadCounts),
    date: one.articleCreateTime,
    cover: one.articleLogo,
  }))

export const SHELVES: Shelf[] = [
  {
    title: '每天一分钟',
    type: 'audio',
    countAs: 'audio',
    rows: ({ audioPageInfo }) =>
      audioPageInfo?.audioList?.map((one) => ({
        ...row('audio', one.audioId, one.audioTitle, one.audioReadCounts),
        date: one.audioCreateTime,
        src: one.audioPlayAddress,
      })),
    open: opener('audio'),
  },
  {
    title: '课程',
    type: 'course',
    rows: ({ coursePageInfo }) =>
      coursePageInfo?.courseList?.map(({ courseId, courseTitle: title, hasVideo, ...one }) => ({
        ...row('course', courseId, hasVideo ? shortenFrom(title, FILM_TITLE_LENGTH) : title, one.courseReadCounts),
        date: one.courseCreateTime,
        src: one.playAddr,
        hasVideo,
        free: one.isBuy === 1,
      })),
    open: opener('course'),
  },
  { title: '图文', type: 'article', pictured: true, keepsPlace: true, rows: articles, open: opener('article') },
  {
    title: '公益讲座',
    type: 'publicLecture',
    rows: ({ lecturePageInfo }) =>
      lecturePageInfo?.lectureList?.map((one) => ({
        ...row('lecture', one.id, one.title, one.readCounts),
        date: one.createTime,
        src: one.playAddress,
      })),
    open: opener('lecture'),
  },
  {
    title: '优秀案例',
    type: 'excellentArticle',
    pictured: true,
    rows: articles,
    open: (courseId) => push('pages/practicalUser/previousReview/courseDetail/index', { courseId }),
  },
]
