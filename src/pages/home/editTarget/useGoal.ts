import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { addGoal, deleteGoal, getGoalDetail } from '@/apis/study'
import { PLAN_PAGES } from '@/features/plans/pages'
import { useAction, useLoadingOverlay, useSubmission, usePageTimeout, useRequest } from '@/composables'
import { back, onReturn, getPageBelow, replace, usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'

/** A goal that the user can add to their own goals, or delete from them. */
export function useGoal() {
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const { id } = page.query

  const goal = useRequest(() => getGoalDetail({ id }))
  onReturn(goal.reload)
  /** Whether the user's check-ins are posted to the learning circle. */
  const postsCheckIns = ref(true)

  const isAdded = async () => Boolean(requireData(await getGoalDetail({ id })).added)

  async function withOverlay<T>(request: Promise<T>): Promise<T> {
    const hideOverlay = showOverlay()
    try {
      return await request
    } finally {
      hideOverlay()
    }
  }

  const submitGoal = useSubmission({
    verb: '添加',
    isUnique: true,
    async send(postRight: number, signal) {
      const response = await withOverlay(addGoal({ id, postRight }, { signal }))
      requireData(response || undefined) // Any other value than an empty one means success.
    },
    receiptCheck: { wasReceived: isAdded },
    async onRejected() {
      // The server also rejects a goal that the user has added on another phone. Then the page shows it as added.
      const newGoal = await goal.reload()
      if (newGoal && !newGoal.added) toast('添加失败')
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast('添加成功', 1500, 'success')
      if (getPageBelow(page)?.path === PLAN_PAGES.goals) runLater(1000, back)
      else runLater(0, () => replace(PLAN_PAGES.home))
    },
  })
  const add = () => submitGoal(Number(postsCheckIns.value))

  const remove = useSubmission({
    verb: '删除',
    isUnique: true,
    send: (_: void, signal) => withOverlay(deleteGoal({ id }, { signal })),
    receiptCheck: { wasReceived: async () => !(await isAdded()) },
    onRejected() {
      toast('删除失败')
      return goal.reload()
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast('删除成功')
      runLater(1000, goBackOrHome)
    },
  })
  const confirmAndRemove = useAction(async () => {
    if (remove.isRunning.value) return
    const isConfirmed = await showModal({ texts: '删除后将清除此目标历史打卡数据，确定删除吗？' })
    if (isConfirmed) await remove()
  })

  return { goal, postsCheckIns, add, confirmAndRemove }
}
