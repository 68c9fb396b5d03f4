import { ref } from 'vue'
import { createInvalidResponseError, requireData } from '@/apis/http'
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
import { MESSAGE_READING_MS, showModal, toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'

/** The page goes back after this time, so that the user can read that the goal was added or deleted. */
const LEAVE_DELAY_MS = 1000

/** A goal that the user can add to their own goals, or delete from them. Goals are simpler than plans, and older. */
export function useGoal() {
  const { id } = usePage().query
  const goalRequest = useRequest(() => getGoalDetail({ id }))
  onReturn(goalRequest.reload)

  const { shouldPostCheckIns, add } = useAddGoal(id, goalRequest)
  const confirmAndRemove = useRemoveGoal(id, goalRequest)
  return { goalRequest, shouldPostCheckIns, add, confirmAndRemove }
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
    isSafeToResend: true,
    async send(postRight: number, signal) {
      const hideOverlay = showOverlay()
      const wasAdded = await addGoal({ id, postRight }, { signal }).finally(hideOverlay)
      if (!wasAdded) throw createInvalidResponseError()
    },
    lostResponseCheck: { wasReceived: () => fetchIsAdded(id) },
    async onRejected() {
      // The server also rejects a goal that the user has added on another phone. Then the page shows it as added.
      const newGoal = await goalRequest.reload()
      if (newGoal && !newGoal.added) toast('添加失败')
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast('添加成功', MESSAGE_READING_MS, 'success')
      // Users who have come from the list of goals return to it. All others get to the overview of their plans.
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
    isSafeToResend: true,
    async send(_: void, signal) {
      const hideOverlay = showOverlay()
      await deleteGoal({ id }, { signal }).finally(hideOverlay)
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
    if (removeGoal.isLocked.value) return
    const isConfirmed = await showModal({ texts: '删除后将清除此目标历史打卡数据，确定删除吗？' })
    if (isConfirmed) await removeGoal()
  })
}

async function fetchIsAdded(id: string): Promise<boolean> {
  const goal = requireData(await getGoalDetail({ id }))
  return Boolean(goal.added)
}
