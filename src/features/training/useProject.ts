import { shallowRef, watch } from 'vue'
import { RequestError } from '@/apis/http'
import { TRAIN_TYPE } from '@/apis/records/training'
import { replace, topPage, usePage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { trainingProjects, type ProjectKey } from '@/services/training'

type PageKind = 'detail' | 'signup' | 'lodging' | 'lodgingDetail'

/**
 * For the pages that all training projects have: reads the ticket's id from the route, and leads to another page if this
 * one doesn't suit the ticket. While `redirectTarget` is set, the page shows nothing.
 */
export function useProject(key: ProjectKey, pageKind: PageKind) {
  const page = usePage()
  const idKey = pageKind.startsWith('lodging') ? 'ticketId' : 'id'
  const ticketId = Number(page.query[idKey]) || 0

  /** The route that replaces this page as soon as no other page covers it. */
  const redirectTarget = shallowRef<[path: string, query?: Params]>()
  watch([redirectTarget, topPage], ([target, top]) => {
    if (target && top === page) void replace(...target)
  })

  /** To be called while the page loads: throws, so that the request ends. */
  function redirect(path: string, query?: Params): never {
    redirectTarget.value = [path, query]
    throw new RequestError('', 'redirected')
  }

  function assertTicketId() {
    if (!ticketId) throw new RequestError('缺少活动参数')
  }

  /** AI tickets have their own pages, which accept no other tickets. */
  function redirectIfOtherProject(trainType: number | string | undefined, promoteId = 0) {
    if (trainType === undefined) throw new RequestError('无法确认门票类型，请重新加载')
    const isAiPage = key === 'ai'
    const isAiTicket = Number(trainType) === TRAIN_TYPE.AI
    if (isAiTicket === isAiPage) return

    const aiPages = trainingProjects.ai
    if (isAiTicket) {
      const ownPromoteId = promoteId || page.query.promoteId || 0
      return redirect(aiPages[pageKind], { ...page.query, [idKey]: ticketId, promoteId: ownPromoteId })
    }
    toast('活动不属于AI短视频')
    return redirect(aiPages.list)
  }

  return {
    key,
    pages: trainingProjects[key],
    ticketId,
    redirectTarget,
    redirect,
    assertTicketId,
    redirectIfOtherProject,
  }
}

export type Project = ReturnType<typeof useProject>
