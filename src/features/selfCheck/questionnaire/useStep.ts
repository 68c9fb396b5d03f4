import { computed, ref, watch } from 'vue'
import { useAction, useRequest } from '@/composables'
import { push, replace, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { ROUTES } from '../routes'
import { normalizeSelection } from '../tags'
import { useRequestWithPhone } from '../useRequestWithPhone'
import { whenReadyAndVisible } from '../whenReadyAndVisible'
import { setStepAsked, storeAnswers, type StepName } from './answers'
import { getPageHistoryCheckData, saveCheckData, type CheckTarget } from './drafts'
import { STEP_KINDS } from './stepKinds'
import { getNextPath, loadStepPaths } from './stepPaths'
import { parseStepQuery } from './stepQuery'

const REMINDER_MS = 1400
/** The button stays locked while the reminder is on screen, and a moment longer. */
const REMINDER_LOCK_MS = 2000

/** One step of a check: loads the tags, keeps the selected ones as a draft, and opens the next step. */
export function useStep(name: StepName) {
  const page = usePage()
  const kind = STEP_KINDS[name]
  const query = parseStepQuery(page.query)
  const { friendId, promoteId, source } = query.nextPageObj
  const target: CheckTarget = { formId: query.id, friendId }

  const selectedIds = ref(getPageHistoryCheckData(target, page.path))
  watch(selectedIds, (ids) => saveCheckData(target, page.path, ids), { flush: 'sync' })

  const load = async () => ({
    groups: await kind.loadGroups(query, page.query.promoteId),
    paths: await loadStepPaths(query.id),
  })
  const step = kind.needsPhone ? useRequestWithPhone(load, { leavePageWhenRejected: true }) : useRequest(load)
  const groups = computed(() => step.data.value?.groups ?? [])

  watch(step.data, () => {
    const hasGroups = groups.value.length > 0
    setStepAsked(name, hasGroups)
    if (hasGroups) setTitle(kind.title, page)
  })

  // A link to a single step leads to the beginning of the form.
  whenReadyAndVisible(
    () => !page.query.nextPageObj,
    () => replace(ROUTES.sex, { id: query.id, source, friend: friendId, promoteId }),
  )

  // A step without tags is skipped.
  whenReadyAndVisible(
    () => step.data.value,
    () => {
      if (groups.value.length) return
      if (kind.isRequired) toast('列表项为空')
      return openNextStep(replace)
    },
  )

  async function openNextStep(open: typeof push) {
    const path = getNextPath(step.data.value?.paths ?? [], page.path)
    if (path) await open(path, { ...query })
  }

  const submitStep = useAction(async () => {
    const ids = normalizeSelection(groups.value, selectedIds.value)
    storeAnswers(name, ids)
    if (kind.isRequired && !ids.length) {
      toast('请至少选择一个内容', REMINDER_MS)
      return wait(REMINDER_LOCK_MS)
    }
    saveCheckData(target, page.path, ids)
    await openNextStep(push)
  })

  return { kind, step, selectedIds, submitStep }
}
