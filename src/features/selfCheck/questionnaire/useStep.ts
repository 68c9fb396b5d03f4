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
import { parseStepQuery, type StepQuery } from './stepQuery'

const REMINDER_MS = 1400
/** The button is locked while the reminder is visible, and a moment longer. */
const REMINDER_LOCK_MS = 2000

/** One step of a health self-check. The user selects tags, such as symptoms, and the selection is stored as a draft. */
export function useStep(name: StepName) {
  const page = usePage()
  const kind = STEP_KINDS[name]
  const query = parseStepQuery(page.query)
  const step = useStepRequest(name, query)
  const groups = computed(() => step.data.value?.groups ?? [])

  const target: CheckTarget = { formId: query.id, friendId: query.nextPageObj.friendId }
  const selectedIds = ref(getPageHistoryCheckData(target, page.path))
  const saveDraft = (ids: number[]) => saveCheckData(target, page.path, ids)
  // Synchronously, so that the draft is complete even if the app is closed right after a tap.
  watch(selectedIds, saveDraft, { flush: 'sync' })

  async function openNextStep(openPage: typeof push) {
    const path = getNextPath(step.data.value?.paths ?? [], page.path)
    if (path) await openPage(path, { ...query })
  }

  const submitStep = useAction(async () => {
    const ids = normalizeSelection(groups.value, selectedIds.value)
    storeAnswers(name, ids)
    if (kind.isRequired && !ids.length) {
      toast('请至少选择一个内容', REMINDER_MS)
      return wait(REMINDER_LOCK_MS)
    }
    saveDraft(ids)
    await openNextStep(push)
  })

  /** Runs as soon as the tags have loaded. */
  function skipEmptyStep() {
    const isEmpty = !groups.value.length
    if (!isEmpty) return
    if (kind.isRequired) toast('列表项为空')
    return openNextStep(replace)
  }
  redirectToFirstPage(query)
  whenReadyAndVisible(() => step.data.value, skipEmptyStep)

  return { kind, step, selectedIds, submitStep }
}

/** Loads the tags of a step and the paths of all steps. */
function useStepRequest(name: StepName, query: StepQuery) {
  const page = usePage()
  const kind = STEP_KINDS[name]
  const load = async () => ({
    groups: await kind.loadGroups(query, page.query.promoteId),
    paths: await loadStepPaths(query.id),
  })
  const step = kind.needsPhone ? useRequestWithPhone(load, { leavePageWhenRejected: true }) : useRequest(load)

  watch(step.data, (data) => {
    const isEmpty = !data?.groups.length
    setStepAsked(name, !isEmpty)
    if (!isEmpty) setTitle(kind.title, page)
  })
  return step
}

/** Replaces the step with the first page of the check, if the user has opened the step by a link. */
function redirectToFirstPage({ id, nextPageObj: { source, friendId, promoteId } }: StepQuery) {
  const page = usePage()
  whenReadyAndVisible(
    () => !page.query.nextPageObj,
    () => replace(ROUTES.sex, { id, source, friend: friendId, promoteId }),
  )
}
