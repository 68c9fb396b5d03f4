import { computed, watch } from 'vue'
import { postDetails } from '@/apis/circle'
import { requireData } from '@/apis/http'
import { CIRCLE_ERROR } from '@/apis/records/circle'
import { usePageTimeout, useRequest } from '@/composables'
import { config } from '@/config'
import { back, buildLink, getPageBelow, usePage } from '@/navigation'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { goBackOrHome, goHome } from '@/services/leavePage'
import { POST_PAGE } from '@/services/posts/post'
import { getUserId } from '@/store/session'
import { ForbiddenError, loadSharedHomework } from './sharedHomework'

/**
 * Loads the post that the poster shows. If the post contains homework of the class programme, the QR code leads to the
 * homework, and otherwise to the post.
 */
export function usePosterPost() {
  const page = usePage()
  const runLater = usePageTimeout()
  const { postId = '' } = page.query
  const isHomework = 'activityId' in page.query
  const isQueryValid = isHomework || postId !== ''

  const request = useRequest(
    async () => {
      const homework = isHomework ? await loadSharedHomework(page.query) : undefined
      // The poster shows no comments.
      const post = requireData(await postDetails({ postId, currentPage: 0, pageSize: 0 }))
      const path = homework?.path ?? buildLink(POST_PAGE, { postId, promoteId: String(getUserId() ?? '') })
      return { post, homework, link: config.url + path }
    },
    { immediate: isQueryValid },
  )
  const forbiddenMessage = computed(() => {
    const error = request.error.value
    return error instanceof ForbiddenError ? error.msg : ''
  })

  watch(request.error, (error) => {
    if (error?.code === CIRCLE_ERROR.POST_GONE) runLater(MESSAGE_READING_MS, leaveDeletedPost)
  })
  function leaveDeletedPost() {
    const pageBelow = getPageBelow(page)
    if (!pageBelow) return goHome()
    // The post's own page has nothing to show any more either.
    const pagesToLeave = pageBelow.path === POST_PAGE ? 2 : 1
    return back(pagesToLeave)
  }

  if (!isQueryValid) {
    toast('postId不能为空')
    runLater(MESSAGE_READING_MS, goBackOrHome)
  }

  return { postId, request, forbiddenMessage }
}
