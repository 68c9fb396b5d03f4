import { ref } from 'vue'
import { addOrUpdatePlanInfo, getUserPlanInfo } from '@/apis/activity'
import { required } from '@/apis/http'
import { PLAN_PAGES } from '@/features/plans/pages'
import { useCover, useHandIn, useLater, useLeaving, useRecord } from '@/habits'
import { back, pageBelow, replace, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { complaintAbout, formOf, settingsOf } from './form'

type Settings = ReturnType<typeof settingsOf>

export function usePlanForm() {
  const page = usePage()
  const cover = useCover()
  const later = useLater()
  const { id, planId, source = 1 } = page.query
  const editing = 'modify' in page.query
  if (editing) setTitle('编辑计划', page)

  const form = ref(formOf({}))
  let loaded = JSON.stringify(form.value)
  // Loaded once: a return to the app mustn't undo what the member has chosen.
  const template = useRecord(async () => {
    const info = required(await getUserPlanInfo({ id }))
    // Without its saved settings, the defaults would be saved over the plan.
    if (editing) required(info.signType)
    form.value = formOf(info)
    loaded = JSON.stringify(form.value)
    return info
  })

  /** A new plan leads past the templates, to the page that opened them. */
  const leave = () => (pageBelow(page) ? back(editing ? 1 : 2) : replace(PLAN_PAGES.home))

  const send = useHandIn({
    verb: editing ? '保存' : '创建',
    single: true, // each template makes one plan
    async send(settings: Settings, signal) {
      const uncover = cover('加载中...')
      const fields = { planId: editing ? planId : undefined, cateId: id, source, ...settings }
      try {
        required((await addOrUpdatePlanInfo(fields, { signal })) || undefined)
      } finally {
        uncover()
      }
    },
    /** A template brings settings only once there is a plan of it. */
    async arrived(settings) {
      const info = required(await getUserPlanInfo({ id }))
      return Boolean(info.signType) && JSON.stringify(settingsOf(formOf(info))) === JSON.stringify(settings)
    },
    untilGone: true,
    done() {
      toast(editing ? '编辑成功' : '创建成功')
      later(1500, leave)
    },
  })

  function save() {
    const complaint = complaintAbout(form.value)
    if (complaint) toast(complaint)
    else void send(settingsOf(form.value))
  }

  useLeaving({
    loses: () => !send.running.value && JSON.stringify(form.value) !== loaded && '已选的设置不会保留',
  })

  return { template, form, editing, save, saving: send.running }
}
