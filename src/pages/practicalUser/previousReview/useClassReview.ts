import { computed, watch } from 'vue'
import { getArticleList, getVideoList } from '@/apis/catalogue'
import { getClassPhotos, getClassSummary } from '@/apis/classReview'
import { CLASS_HIGHLIGHTS_VIDEO_TYPE } from '@/apis/records/videos'
import { useRequest } from '@/composables'
import { buildLink, push, setTitle, usePage } from '@/navigation'
import { storeInitialVideo } from '@/services/shortVideos'
import { useShare } from '@/services/share'
import { currentActivityId } from '@/store/currentClass'

/** The `articleType` of articles by the students of a class. */
const CLASS_ARTICLE_TYPE = 4

/**
 * Loads what the page shows about a past class: a summary, articles, videos and photos. Each part has a request of its
 * own, so if one fails, the others are still shown.
 */
export function useClassReview() {
  const page = usePage()
  const { activityId = '' } = page.query
  // Pages that the user opens after this one refer to the same activity.
  currentActivityId.set(activityId)

  // The lists on this page have no "load more". Of more than 100 items, the others aren't shown.
  const listQuery = { activityId, currentPage: 1, pageSize: 100 }
  const summaryRequest = useRequest(() => getClassSummary({ activityId }))
  const articlesRequest = useRequest(() => getArticleList({ ...listQuery, articleType: CLASS_ARTICLE_TYPE }))
  const videosRequest = useRequest(() => getVideoList({ ...listQuery, videoType: CLASS_HIGHLIGHTS_VIDEO_TYPE }))
  const photosRequest = useRequest(() => getClassPhotos({ activityId }))
  const requests = [summaryRequest, articlesRequest, videosRequest, photosRequest]
  /** These may still have the data of an earlier attempt. */
  const failedRequests = computed(() => requests.filter(({ errorMessage }) => errorMessage.value))

  watch(summaryRequest.data, (summary) => {
    if (summary?.title) setTitle(summary.title, page)
  })
  const share = useShare(() => ({
    path: buildLink(page.path, { activityId }),
    title: summaryRequest.data.value?.title,
    content: summaryRequest.data.value?.memoryShareDesc,
    logo: summaryRequest.data.value?.memoryShareImg,
  }))

  async function openArticle(courseId: number) {
    const title = articlesRequest.data.value?.cateName // The title of the list is also that of the next page.
    await push('pages/practicalUser/previousReview/courseDetail/index', { courseId, title })
  }

  async function openVideo(videoId: number) {
    // The page that opens shows all videos of the class, and starts with this one.
    storeInitialVideo({ videoId })
    const title = videosRequest.data.value?.cateName
    const query = { activityId, vId: videoId, title }
    await push('pages/practicalUser/previousReview/swiperVideoList/SwiperVideoList', query)
  }

  return {
    share,
    summary: summaryRequest.data,
    articles: articlesRequest.data,
    videos: videosRequest.data,
    photos: photosRequest.data,
    errorMessage: computed(() => failedRequests.value.at(0)?.errorMessage.value),
    retry: () => failedRequests.value.forEach((request) => request.reload()),
    openArticle,
    openVideo,
  }
}
