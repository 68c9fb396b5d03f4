import { ref } from 'vue'
import { createInvalidResponseError, requireData } from '@/apis/http'
import { addOrUpdatePlanInfo, getPlanTemplate } from '@/apis/plans'
import { useLeaveGuard, useLoadingOverlay, usePageTimeout, useRequest, useSubmission } from '@/composables'
import { DEFAULT_PLAN_SOURCE, PLAN_PAGES } from '@/features/plans/pages'
import { back, getPageBelow, replace, setTitle, usePage } from '@/navigation'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { getFormError, toPlanForm, toRequestFields } from './form'

type PlanFields = ReturnType<typeof toRequestFields>
const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

/**
 * The form for a plan. The page's query contains the `id` of the template. If it also contains `modify`, the user edits
 * their plan of this template, and otherwise they create one.
 */
export function usePlanForm() {
  const page = usePage()
  const isEditing = 'modify' in page.query
  if (isEditing) setTitle('编辑计划', page)

  const form = ref(toPlanForm({}))
  /** The form as it was before the user changed anything. */
  let initialForm = toPlanForm({})

  // The page never reloads this request, because that would undo the user's changes.
  const planRequest = useRequest(async () => {
    const settings = requireData(await getPlanTemplate({ id: page.query.id }))
    // Every plan has a `signType`. If it is missing, the form would show the defaults, and the user would replace the
    // settings of the plan by them without noticing. So the page shows an error instead.
    if (isEditing && !settings.signType) throw createInvalidResponseError()
    form.value = toPlanForm(settings)
    initialForm = toPlanForm(settings)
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
      const hasChanges = !isSame(form.value, initialForm)
      // `isLocked` stays true after the plan was saved, until the page closes.
      if (!hasChanges || savePlan.isLocked.value) return undefined
      return '已选的设置不会保留'
    },
  })

  return { planRequest, form, isEditing, submit, isSaving: savePlan.isLocked }
}

function useSavePlan(isEditing: boolean) {
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const { id: templateId, planId, source = DEFAULT_PLAN_SOURCE } = page.query

  function leavePage() {
    if (!getPageBelow(page)) return replace(PLAN_PAGES.home)
    // New plans are created from the list of templates, which closes together with this page.
    return back(isEditing ? 1 : 2)
  }

  return useSubmission({
    verb: isEditing ? '保存' : '创建',
    // Users can have only one plan of each template, so sending the request twice does no harm.
    isSafeToResend: true,
    async send(planFields: PlanFields, signal) {
      const hideOverlay = showOverlay('加载中...')
      const fields = { planId: isEditing ? planId : undefined, cateId: templateId, source, ...planFields }
      const savedPlanId = await addOrUpdatePlanInfo(fields, { signal }).finally(hideOverlay)
      if (!savedPlanId) throw createInvalidResponseError()
    },
    lostResponseCheck: {
      /** The plan was saved if the server now has the settings that were sent. */
      async wasReceived(sentFields) {
        const settings = requireData(await getPlanTemplate({ id: templateId }))
        const hasPlan = Boolean(settings.signType)
        const storedFields = toRequestFields(toPlanForm(settings))
        return hasPlan && isSame(storedFields, sentFields)
      },
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast(isEditing ? '编辑成功' : '创建成功')
      runLater(MESSAGE_READING_MS, leavePage)
    },
  })
}
