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

/** The page goes back after this time, so that the user can read that the goal was added or deleted. */
const LEAVE_DELAY_MS = 1000

/** A goal that the user can add to their own goals, or delete from them. */
export function useGoal() {
  const { id } = usePage().query
  const goalRequest = useRequest(() => getGoalDetail({ id }))
  onReturn(goalRequest.reload)

  const { shouldPostCheckIns, add } = useAddGoal(id, goalRequest)
  return { goalRequest, shouldPostCheckIns, add, confirmAndRemove: useRemoveGoal(id, goalRequest) }
}

function useAddGoal(id: string, goalRequest: RequestState<LegacyGoal>) {
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const runWhenOnTop = useRunWhenOnTop()
  /** Whether the user wants their check-ins for the goal to appear in the learning circle. */
  const shouldPostCheckIns = ref(true)

  const submitGoal = useSubmission({
    verb: '添加',
    isIdempotent: true,
    async send(postRight: number, signal) {
      const hideOverlay = showOverlay()
      try {
        const response = await addGoal({ id, postRight }, { signal })
        // An empty response means that the goal wasn't added. `requireData` then throws.
        requireData(response || undefined)
      } finally {
        hideOverlay()
      }
    },
    lostResponseCheck: { wasReceived: () => fetchIsAdded(id) },
    async onRejected() {
      // The server also rejects a goal that the user has added on another phone. Then the page shows it as added.
      const newGoal = await goalRequest.reload()
      if (newGoal && !newGoal.added) toast('添加失败')
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast('添加成功', 1500, 'success')
      const cameFromGoals = getPageBelow(page)?.path === PLAN_PAGES.goals
      if (cameFromGoals) runLater(LEAVE_DELAY_MS, back)
      else runWhenOnTop(() => replace(PLAN_PAGES.home))
    },
  })
  return { shouldPostCheckIns, add: () => submitGoal(Number(shouldPostCheckIns.value)) }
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
    lostResponseCheck: { wasReceived: async () => !(await fetchIsAdded(id)) },
    onRejected() {
      toast('删除失败')
      return goalRequest.reload()
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast('删除成功')
      runLater(LEAVE_DELAY_MS, goBackOrHome)
    },
  })

  return useAction(async () => {
    // After the goal was deleted, the page stays open for a moment. It must not ask again.
    if (removeGoal.isRunning.value) return
    const isConfirmed = await showModal({ texts: '删除后将清除此目标历史打卡数据，确定删除吗？' })
    if (isConfirmed) await removeGoal()
  })
}

async function fetchIsAdded(id: string): Promise<boolean> {
  const goal = requireData(await getGoalDetail({ id }))
  return Boolean(goal.added)
}
