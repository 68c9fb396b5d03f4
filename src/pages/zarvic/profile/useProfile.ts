import { computed, ref } from 'vue'
import { required, type RequestError } from '@/apis/http'
import { getZarvicProfile, saveZarvicProfile } from '@/apis/practice'
import { ACCESS_DENIED, NO_ROOM, refusalWords, ZarvicError } from '@/features/programme/errors'
import {
  profileRequestValues,
  profileValidationErrors,
  profileValues,
  type ProfileErrors,
  type ProfileValues,
} from '@/features/programme/profile/form'
import { backFromZarvic, leadsToLogin } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { useWayOut } from '@/features/programme/useWayOut'
import { idOf } from '@/features/programme/values'
import { useDraft, useHandIn } from '@/habits'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'

const CLOSED = '暂时无法打开学员资料'

export function useProfile(query: Query) {
  const activityId = idOf(query.activityId)
  const viewOnly = query.finish === '1'
  const about = `profile:${activityId}`
  const goBack = useWayOut(backFromZarvic)
  const draft = useDraft(
    () => (activityId ? about : undefined),
    () => profileValues(),
  )
  const { value: written, unkept } = draft
  const blank = () => Object.values(written.value).every((text) => !text.trim())

  const ask = async () => required(await getZarvicProfile({ activityId }))
  const page = useProgrammePage({
    scope: activityId || null,
    async load() {
      const answer = await ask()
      if (!idOf(answer.studentId)) throw new ZarvicError(ACCESS_DENIED)
      const submitted = answer.submitted === true
      // Only the server's word ends a draft; a link that asks for the read-only view doesn't.
      if (submitted) draft.clear()
      else if (!viewOnly) {
        if (!blank()) toast('已恢复上次草稿')
        draft.meet(profileValues(answer))
      }
      return { submitted, periodName: answer.periodName, values: profileValues(answer) }
    },
    entry: { title: '学员资料入口无效', description: '请从当前家庭教育期次重新进入' },
    guest: { title: '请先登录' },
    forbidden: { title: CLOSED, description: '请从您参加的家庭教育期次重新进入' },
    error: { title: CLOSED },
    leave: backFromZarvic,
  })
  const { data: profile } = page
  const readonly = computed(() => viewOnly || profile.value?.submitted === true)

  const submitError = ref('')
  const fieldErrors = ref<ProfileErrors>({})
  const form = computed({
    get: () => (readonly.value ? profile.value!.values : written.value),
    set(values: ProfileValues) {
      submitError.value = ''
      fieldErrors.value = {}
      written.value = values
    },
  })

  const handIn = useHandIn({
    single: true,
    async send(values: ProfileValues, signal) {
      const answer = await saveZarvicProfile({ activityId, ...profileRequestValues(values) }, { signal })
      // An answer without the profile would empty the form.
      required(answer?.name)
      return answer!
    },
    arrived: async () => (await ask()).submitted === true,
    refused(refusal: RequestError) {
      if (!leadsToLogin(refusal)) submitError.value = refusalWords(refusal, '保存失败，已保留本地草稿，请稍后重试。')
    },
    async done(sent, given) {
      // Another phone may have been first: what stands there counts.
      const answer = given ?? (await ask())
      const submitted = answer.submitted === true
      if (submitted) draft.clear()
      else draft.taken('saved', sent)
      profile.value = { ...profile.value!, submitted, values: profileValues(answer) }
      toast('资料已保存', undefined, 'success')
    },
  })

  async function submit() {
    fieldErrors.value = profileValidationErrors(written.value)
    const faulty = Object.keys(fieldErrors.value).length > 0
    submitError.value = faulty ? '请检查标红内容后再提交。' : ''
    if (!faulty) await handIn({ ...written.value })
  }

  return {
    ...page,
    form,
    readonly,
    error: computed(() => submitError.value || (unkept.value && !readonly.value ? NO_ROOM : '')),
    fieldErrors,
    running: handIn.running,
    submit,
    goBack,
  }
}
