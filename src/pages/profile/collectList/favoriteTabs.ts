import type { FavoritesList } from '@/apis/records/favorites'
import { ITEM_TYPE } from '@/apis/records/player'
import type { AudioRowData } from '@/components/player/audioRowData'
import { getShortTitle } from '@/features/catalogue/useCourseList'
import { push } from '@/navigation'
import { openContent } from '@/services/content'
import { toList } from '@/utils/lists'
import { formatCount } from '@/utils/numbers'

export interface Favorite extends AudioRowData {
  id: number
  cover?: string
}

/** A tab with the user's favorites of one kind. */
export interface FavoriteTab {
  title: string
  /** The server's name for the kind. */
  type: string
  /** Whether the rows have a picture. Otherwise they have a play button. */
  hasPictures?: boolean
  /** Whether the tab keeps its rows and its scroll position when the user returns to it. The other tabs load again. */
  keepsRows?: boolean
  /** Whether the rows are short audios, not lessons. The play counts of short audios also rise when they play here. */
  hasShortAudios?: boolean
  getRows(response: FavoritesList): Favorite[]
  open(id: number): unknown
}

/** The `isBuy` of courses that are free, or that the user has bought. */
const IS_AVAILABLE = 1

export const FAVORITE_TABS: FavoriteTab[] = [
  {
    title: '每天一分钟',
    type: 'audio',
    hasShortAudios: true,
    getRows: ({ audioPageInfo }) =>
      toList(audioPageInfo?.audioList).map((audio) =>
        createRow({
          type: ITEM_TYPE.FAVORITE_AUDIO,
          id: audio.audioId,
          title: audio.audioTitle,
          readCount: audio.audioReadCounts,
          date: audio.audioCreateTime,
          src: audio.audioPlayAddress,
        }),
      ),
    open: (id) => openContent('audio', id, { typeId: ITEM_TYPE.FAVORITE_AUDIO }),
  },
  {
    title: '课程',
    type: 'course',
    getRows: ({ coursePageInfo }) =>
      toList(coursePageInfo?.courseList).map((course) =>
        createRow({
          type: ITEM_TYPE.FAVORITE_COURSE,
          id: course.courseId,
          title: getShortTitle(course),
          readCount: course.courseReadCounts,
          date: course.courseCreateTime,
          src: course.playAddr,
          hasVideo: course.hasVideo,
          isAvailable: course.isBuy === IS_AVAILABLE,
        }),
      ),
    open: (id) => openContent('course', id, { typeId: ITEM_TYPE.FAVORITE_COURSE }),
  },
  {
    title: '图文',
    type: 'article',
    hasPictures: true,
    keepsRows: true,
    getRows: getArticleRows,
    open: (id) => openContent('article', id, { typeId: ITEM_TYPE.FAVORITE_ARTICLE }),
  },
  {
    title: '公益讲座',
    type: 'publicLecture',
    getRows: ({ lecturePageInfo }) =>
      toList(lecturePageInfo?.lectureList).map((lecture) =>
        createRow({
          type: ITEM_TYPE.FAVORITE_LECTURE,
          id: lecture.id,
          title: lecture.title,
          readCount: lecture.readCounts,
          date: lecture.createTime,
          src: lecture.playAddress,
        }),
      ),
    open: (id) => openContent('lecture', id, { typeId: ITEM_TYPE.FAVORITE_LECTURE }),
  },
  {
    title: '优秀案例',
    type: 'excellentArticle',
    hasPictures: true,
    getRows: getArticleRows,
    // These articles have a page of their own, which calls the id of the article `courseId`.
    open: (courseId) => push('pages/practicalUser/previousReview/courseDetail/index', { courseId }),
  },
]

function getArticleRows({ articlePageInfo }: FavoritesList): Favorite[] {
  return toList(articlePageInfo?.articleList).map((article) =>
    createRow({
      type: ITEM_TYPE.FAVORITE_ARTICLE,
      id: article.articleId,
      title: article.articleTitle,
      readCount: article.articleReadCounts,
      date: article.articleCreateTime,
      cover: article.articleLogo,
    }),
  )
}

interface RowFields extends Pick<Favorite, 'type' | 'id' | 'date' | 'src' | 'cover' | 'hasVideo' | 'isAvailable'> {
  title?: string
  readCount?: number
}

/** Adds what the rows of all kinds have in common. */
const createRow = ({ title = '', readCount = 0, ...others }: RowFields): Favorite => ({
  ...others,
  title,
  order: 'desc',
  playCount: formatCount(readCount),
})
