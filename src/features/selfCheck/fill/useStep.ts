import { computed, ref, watch } from 'vue'
import { useAction, useRecord } from '@/habits'
import { push, replace, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { ROUTES } from '../routes'
import { inListOrder } from '../tags'
import { useBoundRecord } from '../useBoundRecord'
import { whenShown } from '../whenShown'
import { keepAnswers, noteAsked, type StepName } from './answers'
import { getPageHistoryCheckData, saveCheckData } from './drafts'
import { fillOf } from './query'
import { STEP_KINDS } from './stepKinds'
import { getNextPath, stepsOf } from './steps'

const REMINDER_MS = 1400
const REMINDER_PAUSE_MS = 2000

/** One step of a fill: its list, what is chosen, and the way on. */
export function useStep(name: StepName) {
  const page = usePage()
  const kind = STEP_KINDS[name]
  const fill = fillOf(page.query)
  const whose = { formId: fill.id, friendId: fill.nextPageObj.friendId }
  const chosen = ref(getPageHistoryCheckData(whose, page.path))
  watch(chosen, (ids) => saveCheckData(whose, page.path, ids), { flush: 'sync' })

  // Whoever comes by a link to one step begins where the form does.
  whenShown(
    () => !page.query.nextPageObj,
    () => {
      const { friendId, promoteId, source } = fill.nextPageObj
      return replace(ROUTES.sex, { id: fill.id, source, friend: friendId, promoteId })
    },
  )

  const load = async () => ({
    groups: await kind.load(fill, page.query.promoteId),
    paths: await stepsOf(fill.id),
  })
  const step = kind.needsPhone ? useBoundRecord(load, { leavesWhenRefused: true }) : useRecord(load)
  const groups = computed(() => step.data.value?.groups ?? [])

  watch(step.data, () => {
    noteAsked(name, groups.value.length > 0)
    if (groups.value.length) setTitle(kind.title, page)
  })

  async function moveOn(go: typeof push) {
    const path = getNextPath(step.data.value?.paths ?? [], page.path)
    if (path) await go(path, { ...fill })
  }

  whenShown(
    () => step.data.value,
    () => {
      if (groups.value.length) return
      if (kind.required) toast('列表项为空')
      return moveOn(replace)
    },
  )

  const next = useAction(async () => {
    const ids = inListOrder(groups.value, chosen.value)
    keepAnswers(name, ids)
    if (kind.required && !ids.length) {
      toast('请至少选择一个内容', REMINDER_MS)
      return wait(REMINDER_PAUSE_MS)
    }
    saveCheckData(whose, page.path, ids)
    await moveOn(push)
  })

  return { kind, step, chosen, next }
}
