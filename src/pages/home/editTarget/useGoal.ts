import { ref } from 'vue'
import { required } from '@/apis/http'
import { addGoal, deleteGoal, getGoalDetail } from '@/apis/study'
import { PLAN_PAGES } from '@/features/plans/pages'
import { useAction, useCover, useHandIn, useLater, useRecord } from '@/habits'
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

  const isAdded = async () => Boolean(required(await getGoalDetail({ id })).added)

  /** Covers the page until there is an answer. */
  async function covered<T>(request: Promise<T>): Promise<T> {
    const uncover = cover()
    try {
      return await request
    } finally {
      uncover()
    }
  }

  const send = useHandIn({
    verb: '添加',
    single: true,
    send: async (postRight: number, signal) =>
      required((await covered(addGoal({ id, postRight }, { signal }))) || undefined),
    arrived: isAdded,
    // It may have been added on another phone.
    async refused() {
      const now = await goal.reload()
      if (now && !now.added) toast('添加失败')
    },
    untilGone: true,
    done() {
      toast('添加成功', 1500, 'success')
      if (pageBelow(page)?.path === PLAN_PAGES.goals) later(1000, back)
      else later(0, () => replace(PLAN_PAGES.home))
    },
  })
  const add = () => send(Number(posted.value))

  const remove = useHandIn({
    verb: '删除',
    single: true,
    send: (_: void, signal) => covered(deleteGoal({ id }, { signal })),
    arrived: async () => !(await isAdded()),
    refused() {
      toast('删除失败')
      return goal.reload()
    },
    untilGone: true,
    done() {
      toast('删除成功')
      later(1000, goOn)
    },
  })
  const askToRemove = useAction(async () => {
    if (!remove.running.value && (await showModal({ texts: '删除后将清除此目标历史打卡数据，确定删除吗？' })))
      await remove()
  })

  return { goal, posted, add, askToRemove }
}
