import { computed, watch } from 'vue'
import { getTrainDetail } from '@/apis/practice'
import { HIGHLIGHTS } from '@/apis/records/videos'
import { examRegistrationReview, getArticleList, getVideoList } from '@/apis/study'
import { useRecord } from '@/habits'
import { push, routeText, setTitle, usePage } from '@/navigation'
import { storage } from '@/platform/storage'
import { handOverVideo } from '@/services/content'
import { useShare } from '@/services/share'

const SHARED_ARTICLES = 4

/** A past class run in four parts, each of which comes or fails by itself. */
export function useReview() {
  const page = usePage()
  const { activityId = '' } = page.query
  storage.set('activityId', activityId)

  const all = { activityId, currentPage: 1, pageSize: 100 }
  const run = useRecord(() => getTrainDetail({ activityId }))
  const articles = useRecord(() => getArticleList({ ...all, articleType: SHARED_ARTICLES }))
  const videos = useRecord(() => getVideoList({ ...all, videoType: HIGHLIGHTS }))
  const photos = useRecord(() => examRegistrationReview({ activityId }))
  const failedParts = computed(() => [run, articles, videos, photos].filter(({ failed }) => failed.value))

  watch(run.data, (now) => now?.title && setTitle(now.title, page))
  const share = useShare(() => ({
    path: routeText({ path: page.path, query: { activityId } }),
    title: run.data.value?.title,
    content: run.data.value?.memoryShareDesc,
    logo: run.data.value?.memoryShareImg,
  }))

  return {
    share,
    run: run.data,
    articles: articles.data,
    videos: videos.data,
    photos: photos.data,
    failed: computed(() => failedParts.value.at(0)?.failed.value),
    retry: () => failedParts.value.forEach((part) => part.reload()),
    openArticle: (courseId: number) =>
      push('pages/practicalUser/previousReview/courseDetail/index', { courseId, title: articles.data.value?.cateName }),
    async openVideo(videoId: number) {
      handOverVideo({ videoId: Number(videoId) })
      const title = videos.data.value?.cateName
      await push('pages/practicalUser/previousReview/swiperVideoList/SwiperVideoList', {
        activityId,
        vId: videoId,
        title,
      })
    },
  }
}
