import { computed, ref, watch } from 'vue'
import { useAction, useRecord } from '@/habits'
import { push, replace, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { isKnownSex } from '../person'
import { ROUTES } from '../routes'
import { inListOrder } from '../tags'
import { useBoundRecord } from '../useBoundRecord'
import { whenShown } from '../whenShown'
import { clearAnswers, keepAnswers, noteAsked, type StepName } from './answers'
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

  if (kind.opensAlone && !page.query.nextPageObj) clearAnswers()

  async function load() {
    const { groups, sex } = await kind.load(fill, page.query.promoteId)
    return { groups, sex: isKnownSex(sex) ? String(sex) : fill.sex, paths: await stepsOf(fill.id) }
  }
  const step = kind.opensAlone ? useBoundRecord(load, { leavesWhenRefused: true }) : useRecord(load)
  const groups = computed(() => step.data.value?.groups ?? [])
  const lacksSex = computed(() => kind.opensAlone && step.data.value && !isKnownSex(step.data.value.sex))

  watch(step.data, () => {
    noteAsked(name, groups.value.length > 0)
    if (groups.value.length) setTitle(kind.title, page)
  })

  async function moveOn(go: typeof push) {
    const { paths = [], sex } = step.data.value ?? {}
    const path = getNextPath(paths, page.path)
    if (path) await go(path, { ...fill, sex })
  }

  whenShown(
    () => step.data.value,
    () => {
      const { friendId, promoteId, source } = fill.nextPageObj
      if (lacksSex.value) return replace(ROUTES.sex, { id: fill.id, source, friend: friendId, promoteId })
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

  return { kind, step, chosen, lacksSex, next }
}
