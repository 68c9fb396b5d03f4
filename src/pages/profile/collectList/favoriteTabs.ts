import type { FavoritesList } from '@/apis/records/favorites'
import { ITEM_TYPE } from '@/apis/records/player'
import type { AudioRowData } from '@/components/player/audioRowData'
import { truncateVideoTitle } from '@/features/catalogue/useCourseList'
import { push } from '@/navigation'
import { openContent } from '@/services/content'
import { tenThousand } from '@/utils/numbers'

export interface Favorite extends AudioRowData {
  id: number
  cover?: string
}

/** A tab with the user's favorites of one kind. */
export interface FavoriteTab {
  title: string
  /** The server's name for the kind. */
  type: string
  /** The rows have a picture. Rows without one have a play button. */
  hasPictures?: true
  /** The list isn't loaded again when the user changes the tab. */
  isLoadedOnce?: true
  /** See `AudioRow`. */
  countsEveryPlay?: true
  getRows(response: FavoritesList): Favorite[] | undefined
  open(id: number): unknown
}

/** The `isBuy` of courses that are free, or that the user has bought. */
const IS_AVAILABLE = 1

export const FAVORITE_TABS: FavoriteTab[] = [
  {
    title: '每天一分钟',
    type: 'audio',
    countsEveryPlay: true,
    getRows: ({ audioPageInfo }) =>
      audioPageInfo?.audioList?.map((audio) => ({
        ...createRow(ITEM_TYPE.FAVORITE_AUDIO, audio.audioId, audio.audioTitle, audio.audioReadCounts),
        date: audio.audioCreateTime,
        src: audio.audioPlayAddress,
      })),
    open: (id) => openContent('audio', id, { typeId: ITEM_TYPE.FAVORITE_AUDIO }),
  },
  {
    title: '课程',
    type: 'course',
    getRows: ({ coursePageInfo }) =>
      coursePageInfo?.courseList?.map((course) => ({
        ...createRow(ITEM_TYPE.FAVORITE_COURSE, course.courseId, truncateVideoTitle(course), course.courseReadCounts),
        date: course.courseCreateTime,
        src: course.playAddr,
        hasVideo: course.hasVideo,
        isAvailable: course.isBuy === IS_AVAILABLE,
      })),
    open: (id) => openContent('course', id, { typeId: ITEM_TYPE.FAVORITE_COURSE }),
  },
  {
    title: '图文',
    type: 'article',
    hasPictures: true,
    isLoadedOnce: true,
    getRows: getArticleRows,
    open: (id) => openContent('article', id, { typeId: ITEM_TYPE.FAVORITE_ARTICLE }),
  },
  {
    title: '公益讲座',
    type: 'publicLecture',
    getRows: ({ lecturePageInfo }) =>
      lecturePageInfo?.lectureList?.map((lecture) => ({
        ...createRow(ITEM_TYPE.FAVORITE_LECTURE, lecture.id, lecture.title, lecture.readCounts),
        date: lecture.createTime,
        src: lecture.playAddress,
      })),
    open: (id) => openContent('lecture', id, { typeId: ITEM_TYPE.FAVORITE_LECTURE }),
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
    ...createRow(ITEM_TYPE.FAVORITE_ARTICLE, article.articleId, article.articleTitle, article.articleReadCounts),
    date: article.articleCreateTime,
    cover: article.articleLogo,
  }))
}

/** Returns what the rows of all kinds have in common. `type` is one of `ITEM_TYPE`. */
function createRow(type: number, id: number, title = '', readCount = 0): Favorite {
  return { id, title, type, order: 'desc', playCount: tenThousand(readCount) }
}
