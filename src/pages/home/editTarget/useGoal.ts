import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { addGoal, deleteGoal, getGoalDetail } from '@/apis/plans'
import type { LegacyGoal } from '@/apis/records/goals'
import {
  useAction,
  useLoadingOverlay,
  usePageTimeout,
  useRunWhenOnTop,
  useRequest,
  useSubmission,
  type RequestState,
} from '@/composables'
import { PLAN_PAGES } from '@/features/plans/pages'
import { back, getPageBelow, onReturn, replace, usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'

/** A goal that the user can add to their own goals, or delete from them. */
export function useGoal() {
  const { id } = usePage().query
  const goalRequest = useRequest(() => getGoalDetail({ id }))
  onReturn(goalRequest.reload)

  const { postsCheckIns, add } = useAddGoal(id, goalRequest)
  return { goalRequest, postsCheckIns, add, confirmAndRemove: useRemoveGoal(id, goalRequest) }
}

const loadIsAdded = async (id: string) => Boolean(requireData(await getGoalDetail({ id })).added)

function useAddGoal(id: string, goalRequest: RequestState<LegacyGoal>) {
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const runWhenOnTop = useRunWhenOnTop()
  /** The server posts the user's check-ins to the learning circle. */
  const postsCheckIns = ref(true)

  const submitGoal = useSubmission({
    verb: '添加',
    isIdempotent: true,
    async send(postRight: number, signal) {
      const hideOverlay = showOverlay()
      try {
        const response = await addGoal({ id, postRight }, { signal })
        // An empty response means that the goal wasn't added.
        requireData(response || undefined)
      } finally {
        hideOverlay()
      }
    },
    lostResponseCheck: { wasReceived: () => loadIsAdded(id) },
    async onRejected() {
      // The server also rejects a goal that the user has added on another phone. Then the page shows it as added.
      const newGoal = await goalRequest.reload()
      if (newGoal && !newGoal.added) toast('添加失败')
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast('添加成功', 1500, 'success')
      const cameFromGoals = getPageBelow(page)?.path === PLAN_PAGES.goals
      if (cameFromGoals) runLater(1000, back)
      else runWhenOnTop(() => replace(PLAN_PAGES.home))
    },
  })
  return { postsCheckIns, add: () => submitGoal(Number(postsCheckIns.value)) }
}

function useRemoveGoal(id: string, goalRequest: RequestState<LegacyGoal>) {
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()

  const removeGoal = useSubmission({
    verb: '删除',
    isIdempotent: true,
    async send(_: void, signal) {
      const hideOverlay = showOverlay()
      try {
        await deleteGoal({ id }, { signal })
      } finally {
        hideOverlay()
      }
    },
    lostResponseCheck: { wasReceived: async () => !(await loadIsAdded(id)) },
    onRejected() {
      toast('删除失败')
      return goalRequest.reload()
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast('删除成功')
      runLater(1000, goBackOrHome)
    },
  })

  return useAction(async () => {
    if (removeGoal.isRunning.value) return
    const isConfirmed = await showModal({ texts: '删除后将清除此目标历史打卡数据，确定删除吗？' })
    if (isConfirmed) await removeGoal()
  })
}
