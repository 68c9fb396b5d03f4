import { computed, shallowRef, watch } from 'vue'
import { RequestError } from '@/apis/http'
import { TRAIN_TYPE } from '@/apis/records/training'
import { replace, topPage, usePage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { trainingProjects, type ProjectKey } from '@/services/training'

type PageKind = 'detail' | 'signup' | 'lodging' | 'lodgingDetail'

/** The query parameter that contains the id of the ticket. */
const ID_PARAMS: Record<PageKind, string> = {
  detail: 'id',
  signup: 'id',
  lodging: 'ticketId',
  lodgingDetail: 'ticketId',
}

export type Project = ReturnType<typeof useProject>

/**
 * Trainings belong to one of two projects, which have the same kinds of pages under different routes: the AI courses
 * (`ai`) and everything else (`deveruvo`). Each of these pages starts with this composable. It reads the id of the
 * ticket from the route, and can lead to another page if this one doesn't suit the ticket.
 */
export function useProject(key: ProjectKey, pageKind: PageKind) {
  const page = usePage()
  const idParam = ID_PARAMS[pageKind]
  const ticketId = Number(page.query[idParam]) || 0

  /**
   * The route that replaces this page. `replace` always replaces the page on top, so the redirect waits until that is
   * this page.
   */
  const redirectTarget = shallowRef<[path: string, query?: Params]>()
  watch([redirectTarget, topPage], ([target, top]) => {
    if (target && top === page) void replace(...target)
  })

  /** Replaces this page by another one. Call this while the page loads: it throws an error to stop the loading. */
  function redirect(path: string, query?: Params): never {
    redirectTarget.value = [path, query]
    throw new RequestError('', 'redirected') // Without a message, because the user never sees the error.
  }

  function assertTicketId() {
    if (!ticketId) throw new RequestError('缺少活动参数')
  }

  /**
   * Redirects if the ticket belongs to the other project:
   * - The ticket of an AI course opens on the same kind of page for AI courses.
   * - Any other ticket can't be opened from an AI page. The user gets a message, and the list of AI courses.
   *
   * Throws an error if it redirects, like `redirect`, or if the type of the ticket is unknown.
   */
  function redirectIfOtherProject(trainType: number | string | undefined) {
    if (trainType === undefined) throw new RequestError('无法确认门票类型，请重新加载')
    const isAiPage = key === 'ai'
    const isAiTicket = Number(trainType) === TRAIN_TYPE.AI
    if (isAiTicket === isAiPage) return

    const aiPages = trainingProjects.ai
    if (isAiTicket) {
      const promoteId = page.query.promoteId || 0 // 0 if nobody's link led here.
      return redirect(aiPages[pageKind], { ...page.query, [idParam]: ticketId, promoteId })
    }
    toast('活动不属于AI短视频')
    return redirect(aiPages.list)
  }

  return {
    key,
    /** The routes of the project's pages. */
    pages: trainingProjects[key],
    ticketId,
    /** Whether another page is about to replace this one, which shows nothing until then. */
    isRedirecting: computed(() => redirectTarget.value !== undefined),
    redirect,
    assertTicketId,
    redirectIfOtherProject,
  }
}
