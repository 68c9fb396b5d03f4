import { ref } from 'vue'
import { RequestError, required } from '@/apis/http'
import { addGoal, deleteGoal, getGoalDetail } from '@/apis/study'
import { PLAN_PAGES } from '@/features/plans/pages'
import { useAction, useCover, useLater, useRecord } from '@/habits'
import { back, onReturn, pageBelow, replace, usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'

/** An older goal, to be added or deleted. */
export function useGoal() {
  const page = usePage()
  const cover = useCover()
  const later = useLater()
  const { id } = page.query

  const goal = useRecord(() => getGoalDetail({ id }))
  onReturn(goal.reload)
  const posted = ref(true)

  /** Covers the page, and tells a failure in these words. */
  async function attempt(request: () => Promise<unknown>, failed: string) {
    const uncover = cover()
    try {
      await request()
    } catch (error) {
      throw error instanceof RequestError && error.handled ? error : new RequestError(failed)
    } finally {
      uncover()
    }
  }

  const add = useAction(
    async () => {
      await attempt(
        async () => required((await addGoal({ id, postRight: Number(posted.value) })) || undefined),
        '添加失败',
      )
      toast('添加成功', 1500, 'success')
      if (pageBelow(page)?.path === PLAN_PAGES.goals) later(1000, back)
      else later(0, () => replace(PLAN_PAGES.home))
    },
    { untilGone: true },
  )

  const remove = useAction(
    async () => {
      await attempt(() => deleteGoal({ id }), '删除失败')
      toast('删除成功')
      later(1000, goOn)
    },
    { untilGone: true },
  )
  const askToRemove = useAction(async () => {
    if (!remove.running.value && (await showModal({ texts: '删除后将清除此目标历史打卡数据，确定删除吗？' })))
      await remove()
  })

  return { goal, posted, add, askToRemove }
}
