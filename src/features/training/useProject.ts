import { shallowRef, watch } from 'vue'
import { RequestError } from '@/apis/http'
import { TRAINING_KIND } from '@/apis/records/training'
import { replace, topPage, usePage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { trainingProjects, type ProjectKey } from '@/services/training'

type PageKind = 'detail' | 'signup' | 'lodging' | 'lodgingDetail'

/** The project that a page stands in, and the ticket that its address names. */
export function useProject(key: ProjectKey, kind: PageKind) {
  const page = usePage()
  const idKey = kind.startsWith('lodging') ? 'ticketId' : 'id'
  const ticketId = Number(page.query[idKey]) || 0

  /** Set once the page gives way to another; a covered one does so when it is on top again. */
  const successor = shallowRef<[path: string, query?: Params]>()
  watch([successor, topPage], ([next, top]) => {
    if (next && top === page) void replace(...next)
  })

  /** For a load: ends it, and replaces the page. */
  function moveTo(path: string, query?: Params): never {
    successor.value = [path, query]
    throw new RequestError('', { handled: true })
  }

  function needTicketId() {
    if (!ticketId) throw new RequestError('缺少活动参数')
  }

  /** An AI ticket moves to its own page of this kind; the AI pages take no other. */
  function checkProject(trainType: number | string | undefined, promoteId = 0) {
    if (trainType === undefined) throw new RequestError('无法确认门票类型，请重新加载')
    const isAi = Number(trainType) === TRAINING_KIND.AI
    if (isAi === (key === 'ai')) return
    const { ai } = trainingProjects
    if (isAi) moveTo(ai[kind], { ...page.query, [idKey]: ticketId, promoteId: promoteId || page.query.promoteId || 0 })
    toast('活动不属于AI短视频')
    moveTo(ai.list)
  }

  return { key, pages: trainingProjects[key], ticketId, successor, moveTo, needTicketId, checkProject }
}

export type Project = ReturnType<typeof useProject>
