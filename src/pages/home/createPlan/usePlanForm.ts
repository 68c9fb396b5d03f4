import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { addOrUpdatePlanInfo, getUserPlanInfo } from '@/apis/plans'
import { useLeaveGuard, useLoadingOverlay, usePageTimeout, useRequest, useSubmission } from '@/composables'
import { PLAN_PAGES } from '@/features/plans/pages'
import { back, getPageBelow, replace, setTitle, usePage } from '@/navigation'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { getFormError, toPlanForm, toRequestFields } from './form'

/** The server's code for how the user has come to the plans. Links from other features contain another code. */
const DEFAULT_SOURCE = 1

type PlanFields = ReturnType<typeof toRequestFields>

/**
 * The form for a plan. The page's query contains the `id` of the template. If it also contains `modify`, the user edits
 * their plan of this template, and otherwise they create one.
 */
export function usePlanForm() {
  const page = usePage()
  const { id: templateId } = page.query
  const isEditing = 'modify' in page.query
  if (isEditing) setTitle('编辑计划', page)

  const form = ref(toPlanForm({}))
  /** Shows whether the user has changed anything. */
  let initialFormJson = JSON.stringify(form.value)

  // The page never reloads this request, because that would undo the user's changes.
  const planRequest = useRequest(async () => {
    const settings = requireData(await getUserPlanInfo({ id: templateId }))
    // Without the settings of their plan, the user would replace them by the defaults without noticing. So the page
    // shows an error instead of the form.
    if (isEditing) requireData(settings.signType)
    form.value = toPlanForm(settings)
    initialFormJson = JSON.stringify(form.value)
    return settings
  })

  const savePlan = useSavePlan(isEditing)

  function submit() {
    const error = getFormError(form.value)
    if (error) toast(error)
    else void savePlan(toRequestFields(form.value))
  }

  useLeaveGuard({
    getLossWarning() {
      const hasChanges = JSON.stringify(form.value) !== initialFormJson
      // `isRunning` stays true after the plan was saved, until the page closes.
      if (!hasChanges || savePlan.isRunning.value) return undefined
      return '已选的设置不会保留'
    },
  })

  return { planRequest, form, isEditing, submit, isSaving: savePlan.isRunning }
}

function useSavePlan(isEditing: boolean) {
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const { id: templateId, planId, source = DEFAULT_SOURCE } = page.query

  function leavePage() {
    if (!getPageBelow(page)) return replace(PLAN_PAGES.home)
    // After a plan was created, the list of templates below this page closes, too.
    return back(isEditing ? 1 : 2)
  }

  return useSubmission({
    verb: isEditing ? '保存' : '创建',
    // Users can have only one plan of each template, so sending the request twice does no harm.
    isIdempotent: true,
    async send(planFields: PlanFields, signal) {
      const hideOverlay = showOverlay('加载中...')
      const fields = { planId: isEditing ? planId : undefined, cateId: templateId, source, ...planFields }
      try {
        const savedPlanId = await addOrUpdatePlanInfo(fields, { signal })
        // Without an id, the plan wasn't saved. `requireData` then throws.
        requireData(savedPlanId || undefined)
      } finally {
        hideOverlay()
      }
    },
    lostResponseCheck: {
      /** The plan was saved if the server now has the settings that were sent. */
      async wasReceived(sentFields) {
        const settings = requireData(await getUserPlanInfo({ id: templateId }))
        const hasPlan = Boolean(settings.signType)
        return hasPlan && JSON.stringify(toRequestFields(toPlanForm(settings))) === JSON.stringify(sentFields)
      },
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast(isEditing ? '编辑成功' : '创建成功')
      runLater(MESSAGE_READING_MS, leavePage)
    },
  })
}
