import { computed, watch } from 'vue'
import { postDetails } from '@/apis/circle'
import { required } from '@/apis/http'
import { config } from '@/config'
import { useLater, useRecord } from '@/habits'
import { back, pageBelow, routeText, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { CIRCLE_CODE, POST_PAGE } from '@/services/posts/post'
import { goHome, goOn } from '@/services/wayOut'
import { userId } from '@/store/session'
import { Forbidden, sharedHomework } from './sharedHomework'

const LEAVE_MS = 1500

/** What the poster shows, and where its code leads: to the post, or to the learning record that it is the homework of. */
export function usePosterPost() {
  const page = usePage()
  const later = useLater()
  const { postId = '' } = page.query
  const ofRecord = 'activityId' in page.query
  const named = ofRecord || postId !== ''

  const postPath = () => routeText({ path: POST_PAGE, query: { postId, promoteId: String(userId() ?? '') } })
  const record = useRecord(
    async () => {
      const homework = ofRecord ? await sharedHomework(page.query) : undefined
      const post = required(await postDetails({ postId, currentPage: 0, pageSize: 0 }))
      return { post, homework, link: config.url + (homework?.path ?? postPath()) }
    },
    { now: named },
  )
  const forbidden = computed(() => (record.failure.value instanceof Forbidden ? record.failure.value.msg : ''))

  function leave() {
    const below = pageBelow(page)
    // The page of a removed post has nothing to show either.
    return below ? back(below.path === POST_PAGE ? 2 : 1) : goHome()
  }
  watch(record.failure, (failure) => {
    if (failure?.code === CIRCLE_CODE.POST_GONE) later(LEAVE_MS, leave)
  })
  if (!named) {
    toast('postId不能为空')
    later(LEAVE_MS, goOn)
  }

  return { postId, record, forbidden }
}
