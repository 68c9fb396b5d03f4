import { ref } from 'vue'
import { addOrUpdatePlanInfo, getUserPlanInfo } from '@/apis/activity'
import { requireData } from '@/apis/http'
import { PLAN_PAGES } from '@/features/plans/pages'
import { useLoadingOverlay, useSubmission, usePageTimeout, useLeaveGuard, useRequest } from '@/composables'
import { back, getPageBelow, replace, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { getFormError, toPlanForm, toRequestFields } from './form'

type PlanFields = ReturnType<typeof toRequestFields>

/** Creates a plan from a template, or edits the user's plan. */
export function usePlanForm() {
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const { id, planId, source = 1 } = page.query
  const isEditing = 'modify' in page.query
  if (isEditing) setTitle('编辑计划', page)

  const form = ref(toPlanForm({}))
  /** The form before the user has changed anything. */
  let initialForm = JSON.stringify(form.value)

  // Loaded only once, because a reload would undo the user's changes.
  const template = useRequest(async () => {
    const info = requireData(await getUserPlanInfo({ id }))
    // Without the plan's own settings, the defaults would replace them.
    if (isEditing) requireData(info.signType)
    form.value = toPlanForm(info)
    initialForm = JSON.stringify(form.value)
    return info
  })

  function leavePage() {
    if (!getPageBelow(page)) return replace(PLAN_PAGES.home)
    // After a plan was created, the page with the templates closes too.
    return back(isEditing ? 1 : 2)
  }

  const savePlan = useSubmission({
    verb: isEditing ? '保存' : '创建',
    isUnique: true, // A user can have only one plan of each template.
    async send(planFields: PlanFields, signal) {
      const hideOverlay = showOverlay('加载中...')
      const fields = { planId: isEditing ? planId : undefined, cateId: id, source, ...planFields }
      try {
        const response = await addOrUpdatePlanInfo(fields, { signal })
        requireData(response || undefined) // Any other value than an empty one means success.
      } finally {
        hideOverlay()
      }
    },
    receiptCheck: {
      async wasReceived(planFields) {
        const info = requireData(await getUserPlanInfo({ id }))
        // The template has settings only if the user has a plan of it.
        if (!info.signType) return false
        return JSON.stringify(toRequestFields(toPlanForm(info))) === JSON.stringify(planFields)
      },
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast(isEditing ? '编辑成功' : '创建成功')
      runLater(1500, leavePage)
    },
  })

  function submit() {
    const error = getFormError(form.value)
    if (error) toast(error)
    else void savePlan(toRequestFields(form.value))
  }

  useLeaveGuard({
    getLossWarning() {
      const hasChanges = JSON.stringify(form.value) !== initialForm
      return hasChanges && !savePlan.isRunning.value && '已选的设置不会保留'
    },
  })

  return { template, form, isEditing, submit, isSaving: savePlan.isRunning }
}
