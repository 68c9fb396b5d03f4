import { ref } from 'vue'
import { addOrUpdatePlanInfo, getUserPlanInfo } from '@/apis/activity'
import { required } from '@/apis/http'
import { PLAN_PAGES } from '@/features/plans/pages'
import { useAction, useCover, useLater, useRecord } from '@/habits'
import { back, pageBelow, replace, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { complaintAbout, formOf, settingsOf } from './form'

export function usePlanForm() {
  const page = usePage()
  const cover = useCover()
  const later = useLater()
  const { id, planId, source = 1 } = page.query
  const editing = 'modify' in page.query
  if (editing) setTitle('编辑计划', page)

  const form = ref(formOf({}))
  // Loaded once: a return to the app mustn't undo what the member has chosen.
  const template = useRecord(async () => {
    const info = required(await getUserPlanInfo({ id }))
    // Without its saved settings, the defaults would be saved over the plan.
    required(editing ? info.signType : info.name)
    form.value = formOf(info)
    return info
  })

  /** A new plan leads past the templates, to the page that opened them. */
  const leave = () => (pageBelow(page) ? back(editing ? 1 : 2) : replace(PLAN_PAGES.home))

  const send = useAction(
    async () => {
      const uncover = cover('加载中...')
      const fields = { planId: editing ? planId : undefined, cateId: id, source, ...settingsOf(form.value) }
      required((await addOrUpdatePlanInfo(fields).finally(uncover)) || undefined)
      toast(editing ? '编辑成功' : '创建成功')
      later(1500, leave)
    },
    { untilGone: true },
  )

  function save() {
    const complaint = complaintAbout(form.value)
    if (complaint) toast(complaint)
    else void send()
  }

  return { template, form, editing, save, saving: send.running }
}
