import type { FavoritesList } from '@/apis/records/account'
import type { AudioRowData } from '@/components/player/useLastStudiedLesson'
import { push } from '@/navigation'
import { openContent, type ContentKind } from '@/services/content'
import { tenThousand } from '@/utils/numbers'
import { truncateFrom } from '@/utils/truncate'

export interface Favorite extends AudioRowData {
  id: number
  cover?: string
}

/** A tab with the user's favorites of one kind. */
export interface FavoriteTab {
  title: string
  /** The server's name for the kind. */
  type: string
  /** The rows have a picture. The others have a play button. */
  hasPictures?: true
  /** Without this, the list is loaded again whenever the user changes the tab. */
  isLoadedOnce?: true
  countAs?: 'audio'
  getRows(response: FavoritesList): Favorite[] | undefined
  open(id: number): unknown
}

type FavoriteKind = keyof typeof PLAYER_TYPES

/** The player's types for items that are played from the favorites. */
const PLAYER_TYPES = { course: 5, article: 6, audio: 7, lecture: 8 } as const
const MAX_VIDEO_TITLE_LENGTH = 32

export const FAVORITE_TABS: FavoriteTab[] = [
  {
    title: '每天一分钟',
    type: 'audio',
    countAs: 'audio',
    getRows: ({ audioPageInfo }) =>
      audioPageInfo?.audioList?.map((audio) => ({
        ...createRow('audio', audio.audioId, audio.audioTitle, audio.audioReadCounts),
        date: audio.audioCreateTime,
        src: audio.audioPlayAddress,
      })),
    open: (id) => openFavorite('audio', id),
  },
  {
    title: '课程',
    type: 'course',
    getRows: ({ coursePageInfo }) =>
      coursePageInfo?.courseList?.map((course) => {
        const title = course.hasVideo ? truncateFrom(course.courseTitle, MAX_VIDEO_TITLE_LENGTH) : course.courseTitle
        return {
          ...createRow('course', course.courseId, title, course.courseReadCounts),
          date: course.courseCreateTime,
          src: course.playAddr,
          hasVideo: course.hasVideo,
          free: course.isBuy === 1,
        }
      }),
    open: (id) => openFavorite('course', id),
  },
  {
    title: '图文',
    type: 'article',
    hasPictures: true,
    isLoadedOnce: true,
    getRows: getArticleRows,
    open: (id) => openFavorite('article', id),
  },
  {
    title: '公益讲座',
    type: 'publicLecture',
    getRows: ({ lecturePageInfo }) =>
      lecturePageInfo?.lectureList?.map((lecture) => ({
        ...createRow('lecture', lecture.id, lecture.title, lecture.readCounts),
        date: lecture.createTime,
        src: lecture.playAddress,
      })),
    open: (id) => openFavorite('lecture', id),
  },
  {
    title: '优秀案例',
    type: 'excellentArticle',
    hasPictures: true,
    getRows: getArticleRows,
    open: (courseId) => push('pages/practicalUser/previousReview/courseDetail/index', { courseId }),
  },
]

function getArticleRows({ articlePageInfo }: FavoritesList): Favorite[] | undefined {
  return articlePageInfo?.articleList?.map((article) => ({
    ...createRow('article', article.articleId, article.articleTitle, article.articleReadCounts),
    date: article.articleCreateTime,
    cover: article.articleLogo,
  }))
}

function createRow(kind: FavoriteKind, id: number, title = '', readCount = 0): Favorite {
  return { id, title, type: PLAYER_TYPES[kind], order: 'desc', counts: tenThousand(readCount) }
}

const openFavorite = (kind: FavoriteKind & ContentKind, id: number) =>
  openContent(kind, id, { typeId: PLAYER_TYPES[kind] })
