import { computed, shallowRef, watch } from 'vue'
import { useAction, useRequest } from '@/composables'
import { push, replace, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { ROUTES } from '../routes'
import { normalizeSelection } from '../tags'
import { useRequestWithPhone } from '../useRequestWithPhone'
import { whenReadyAndVisible } from '../whenReadyAndVisible'
import { markStepAsked, markStepSkipped, storeAnswers, type StepName } from './answers'
import { getPageHistoryCheckData, saveCheckData, type CheckTarget } from './drafts'
import { STEP_DEFINITIONS } from './stepDefinitions'
import { getNextPath, loadStepPaths } from './stepPaths'
import { parseStepQuery, type StepQuery } from './stepQuery'

const REMINDER_MS = 1400
/** The button is locked while the reminder is visible, and a moment longer. */
const REMINDER_LOCK_MS = 2000

/**
 * One step of a health self-check, in which the user selects tags, such as symptoms. If the form has no tags for this
 * step, the next step replaces it.
 */
export function useStep(name: StepName) {
  const page = usePage()
  const definition = STEP_DEFINITIONS[name]
  const query = parseStepQuery(page.query)
  redirectToFirstPage(query)
  const request = useStepRequest(name, query)
  const groups = computed(() => request.data.value?.groups ?? [])
  const { selectedIds, saveDraft } = useSelectionDraft(query)

  /** Opens the next step with `push`, or with `replace` if the user must not come back to this one. */
  async function openNextStep(openPage: typeof push) {
    const path = getNextPath(request.data.value?.paths ?? [], page.path)
    if (path) await openPage(path, { ...query })
  }

  const submitStep = useAction(async () => {
    const ids = normalizeSelection(groups.value, selectedIds.value)
    // The last page submits the answers. The draft restores the selection if the user interrupts the check.
    storeAnswers(name, ids)
    if (definition.isRequired && !ids.length) {
      toast('请至少选择一个内容', REMINDER_MS)
      return wait(REMINDER_LOCK_MS) // The button stays locked until this promise resolves.
    }
    saveDraft(ids)
    await openNextStep(push)
  })

  function skipStepWithoutTags() {
    if (groups.value.length) return
    if (definition.isRequired) toast('列表项为空')
    return openNextStep(replace)
  }
  whenReadyAndVisible(() => request.data.value, skipStepWithoutTags)

  return { definition, request, selectedIds, submitStep }
}

/** Only the pages of a check add `nextPageObj`. Without it, the user has opened the step by a link. */
function redirectToFirstPage({ id, nextPageObj: { source, friendId, promoteId } }: StepQuery) {
  const page = usePage()
  whenReadyAndVisible(
    () => !page.query.nextPageObj,
    () => replace(ROUTES.sex, { id, source, friend: friendId, promoteId }),
  )
}

/** Loads the tags of a step and the paths of all steps. */
function useStepRequest(name: StepName, query: StepQuery) {
  const page = usePage()
  const { title, loadGroups, asksForPhone } = STEP_DEFINITIONS[name]
  const load = async () => ({
    groups: await loadGroups(query, page.query.promoteId),
    paths: await loadStepPaths(query.id),
  })
  const request = asksForPhone ? useRequestWithPhone(load, { leavePageWhenRejected: true }) : useRequest(load)

  watch(request.data, (data) => {
    if (data?.groups.length) {
      markStepAsked(name)
      setTitle(title, page)
    } else {
      markStepSkipped(name)
    }
  })
  return request
}

/** The selected tags, which are stored as a draft after each tap. */
function useSelectionDraft({ id: formId, nextPageObj: { friendId } }: StepQuery) {
  const page = usePage()
  const target: CheckTarget = { formId, friendId }
  const selectedIds = shallowRef(getPageHistoryCheckData(target, page.path))
  const saveDraft = (ids: number[]) => saveCheckData(target, page.path, ids)
  // Synchronously, so that the draft is complete even if the app is closed right after a tap.
  watch(selectedIds, saveDraft, { flush: 'sync' })
  return { selectedIds, saveDraft }
}
