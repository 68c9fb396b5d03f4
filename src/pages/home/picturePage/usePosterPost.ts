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
import { HomeworkUnavailableError, loadSharedHomework } from './sharedHomework'

/**
 * Loads a post for its poster, which is a picture that the user can share. The QR code on the poster leads to the post,
 * or to the homework of the class programme that the post contains.
 */
export function usePosterPost() {
  const page = usePage()
  const runLater = usePageTimeout()
  const { postId = '' } = page.query
  const isHomework = 'activityId' in page.query
  // For homework, `loadSharedHomework` checks all ids, including that of the post.
  const isPostIdMissing = !isHomework && postId === ''
  if (isPostIdMissing) {
    toast('postId不能为空')
    runLater(MESSAGE_READING_MS, goBackOrHome)
  }

  const request = useRequest(
    async () => {
      // The homework comes first. If the user has no access to it, the post isn't requested either.
      const homework = isHomework ? await loadSharedHomework(page.query) : undefined
      // The poster shows no comments.
      const post = requireData(await postDetails({ postId, currentPage: 0, pageSize: 0 }))
      const path = homework ? homework.path : buildLink(POST_PAGE, { postId, promoteId: String(getUserId() ?? '') })
      return { post, homework, qrCodeUrl: config.url + path }
    },
    { immediate: !isPostIdMissing },
  )
  const unavailableMessage = computed(() => {
    const error = request.error.value
    return error instanceof HomeworkUnavailableError ? error.msg : ''
  })

  watch(request.error, (error) => {
    // The request has already shown the server's message that the post was deleted. The user has time to read it.
    if (error?.code === CIRCLE_ERROR.POST_GONE) runLater(MESSAGE_READING_MS, leaveDeletedPost)
  })
  function leaveDeletedPost() {
    const pageBelow = getPageBelow(page)
    if (!pageBelow) return goHome()
    // The post's own page has nothing to show any more either.
    const pagesToLeave = pageBelow.path === POST_PAGE ? 2 : 1
    return back(pagesToLeave)
  }

  return { postId, request, unavailableMessage }
}
