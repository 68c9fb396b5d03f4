import { computed, shallowRef, watch } from 'vue'
import { useAction, useRequest } from '@/composables'
import { push, replace, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { ROUTES } from '../routes'
import { normalizeSelection } from '../tags'
import { useRequestWithPhone } from '../useRequestWithPhone'
import { whenReadyAndVisible } from '../whenReadyAndVisible'
import { markStepAsked, resetStep, storeAnswers, type StepName } from './answers'
import {
  getPageHistoryCheckData as getStepSelection,
  saveCheckData as saveStepSelection,
  type CheckTarget,
} from './drafts'
import { STEP_DEFINITIONS, type StepDefinition } from './stepDefinitions'
import { getNextPath, loadStepPaths } from './stepPaths'
import { createNextStepQuery, parseStepQuery, type StepQuery } from './stepQuery'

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
  redirectIfOpenedByLink(query)
  const request = useStepRequest(definition, query)
  const groups = computed(() => request.data.value?.groups ?? [])
  const { selectedIds, saveSelection } = useSelectionDraft(query)

  /** Opens the next step with `push`, or with `replace` if the user must not come back to this one. */
  async function openNextStep(openPage: typeof push) {
    const path = getNextPath(request.data.value?.paths ?? [], page.path)
    if (path) await openPage(path, createNextStepQuery(query))
  }

  const submitStep = useAction(async () => {
    const ids = normalizeSelection(groups.value, selectedIds.value)
    storeAnswers(name, ids) // Also without a selection, so that the answers of an earlier check are replaced.
    if (definition.isRequired && !ids.length) {
      toast('请至少选择一个内容', REMINDER_MS)
      return wait(REMINDER_LOCK_MS) // The button stays locked until this promise resolves.
    }
    saveSelection(ids) // `selectedIds` may still contain tags that the form no longer has.
    await openNextStep(push)
  })

  watch(request.data, (data) => {
    // After a change of the account, the tags may fail to load again. The answers must stay then.
    if (!data) return
    if (data.groups.length) {
      markStepAsked(name)
      setTitle(definition.title, page)
    } else {
      resetStep(name)
    }
  })

  function skipStepWithoutTags() {
    if (groups.value.length) return
    if (definition.isRequired) toast('列表项为空')
    return openNextStep(replace)
  }
  whenReadyAndVisible(() => request.data.value, skipStepWithoutTags)

  return { definition, request, selectedIds, submitStep }
}

/**
 * Sends users who have opened this step by a link to the first page of the check. Only the pages of a check add
 * `nextPageObj` to the query.
 */
function redirectIfOpenedByLink({ id, context: { source, friendId, promoteId } }: StepQuery) {
  const page = usePage()
  whenReadyAndVisible(
    () => !page.query.nextPageObj,
    () => replace(ROUTES.sex, { id, source, friend: friendId, promoteId }),
  )
}

/** Loads the tags of a step and the paths of all steps. */
function useStepRequest({ loadGroups, asksForPhone }: StepDefinition, query: StepQuery) {
  async function load() {
    const groups = await loadGroups(query)
    const paths = await loadStepPaths(query.id) // Usually sends no request, because an earlier page has stored them.
    return { groups, paths }
  }
  return asksForPhone ? useRequestWithPhone(load, { leavePageWhenRejected: true }) : useRequest(load)
}

/** The selected tags, which are stored as a draft after each tap. */
function useSelectionDraft({ id: formId, context: { friendId } }: StepQuery) {
  const page = usePage()
  const target: CheckTarget = { formId, friendId }
  const selectedIds = shallowRef(getStepSelection(target, page.path))
  const saveSelection = (ids: number[]) => saveStepSelection(target, page.path, ids)
  // Synchronously, so that the draft is complete even if the app is closed right after a tap.
  watch(selectedIds, saveSelection, { flush: 'sync' })
  return { selectedIds, saveSelection }
}
