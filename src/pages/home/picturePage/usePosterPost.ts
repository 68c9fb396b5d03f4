import { watch } from 'vue'
import { postDetails } from '@/apis/circle'
import { required } from '@/apis/http'
import { config } from '@/config'
import { useLater, useRecord } from '@/habits'
import { back, pageBelow, routeText, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { CIRCLE_CODE } from '@/services/posts/post'
import { goHome, goOn } from '@/services/wayOut'
import { userId } from '@/store/session'

const POST_PAGE = 'pages/cycle/trendDetail/TrendDetail'
const LEAVE_MS = 1500

/** What the poster shows, and where its code leads. */
export function usePosterPost() {
  const page = usePage()
  const later = useLater()
  const { postId = '' } = page.query

  const record = useRecord(
    async () => {
      const post = required(await postDetails({ postId, currentPage: 0, pageSize: 0 }))
      const path = routeText({ path: POST_PAGE, query: { postId, promoteId: String(userId() ?? '') } })
      return { post, link: config.url + path }
    },
    { now: postId !== '' },
  )

  function leave() {
    const below = pageBelow(page)
    // The page of a removed post has nothing to show either.
    return below ? back(below.path === POST_PAGE ? 2 : 1) : goHome()
  }
  watch(record.failure, (failure) => {
    if (failure?.code === CIRCLE_CODE.POST_GONE) later(LEAVE_MS, leave)
  })
  if (!postId) {
    toast('postId不能为空')
    later(LEAVE_MS, goOn)
  }

  return { postId, record }
}
