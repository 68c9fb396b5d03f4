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
 * Loads the post that the poster shows. If the post contains homework of the class programme, the QR code leads to the
 * homework, and otherwise to the post.
 */
export function usePosterPost() {
  const page = usePage()
  const runLater = usePageTimeout()
  const { postId = '' } = page.query
  const isHomework = 'activityId' in page.query
  // Homework is loaded by other ids, which `loadSharedHomework` checks.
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
      const postPath = buildLink(POST_PAGE, { postId, promoteId: String(getUserId() ?? '') })
      return { post, homework, qrCodeUrl: config.url + (homework?.path ?? postPath) }
    },
    { immediate: !isPostIdMissing },
  )
  const unavailableMessage = computed(() => {
    const error = request.error.value
    return error instanceof HomeworkUnavailableError ? error.msg : ''
  })

  watch(request.error, (error) => {
    // The user has time to read the server's message that the post was deleted.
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
