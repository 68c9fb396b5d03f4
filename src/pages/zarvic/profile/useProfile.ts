import { computed, ref } from 'vue'
import { required, type RequestError } from '@/apis/http'
import { getZarvicProfile, saveZarvicProfile } from '@/apis/practice'
import {
  ACCESS_DENIED,
  EARLIER_STANDS,
  errorCode,
  NO_ROOM,
  refusalWords,
  ZarvicError,
} from '@/features/programme/errors'
import { useOldDrafts } from '@/features/programme/oldDrafts'
import {
  profileRequestValues,
  profileValidationErrors,
  profileValues,
  sameProfile,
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
const SUBMITTED = 'ZV_PROFILE_SUBMITTED'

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
  const takeOldDraft = useOldDrafts()
  const blank = () => Object.values(written.value).every((text) => !text.trim())

  const ask = async () => required(await getZarvicProfile({ activityId }))
  const page = useProgrammePage({
    scope: activityId || null,
    async load() {
      const answer = await ask()
      const studentId = idOf(answer.studentId)
      if (!studentId) throw new ZarvicError(ACCESS_DENIED)
      const submitted = answer.submitted === true
      const values = profileValues(answer)
      if (submitted && sameProfile(written.value, values)) draft.clear()
      if (!submitted && !viewOnly) {
        const old = takeOldDraft<{ values?: ProfileValues }>(`zarvic-profile-draft:v1:${studentId}:${activityId}`)
        if (old && blank()) written.value = profileValues(old.values)
        if (!blank()) toast('已恢复上次草稿')
        draft.meet(values)
      }
      return { submitted, periodName: answer.periodName, values }
    },
    entry: { title: '学员资料入口无效', description: '请从当前家庭教育期次重新进入' },
    guest: { title: '请先登录' },
    forbidden: { title: CLOSED, description: '请从您参加的家庭教育期次重新进入' },
    error: { title: CLOSED },
    leave: backFromZarvic,
  })
  const { data: profile } = page
  const readonly = computed(() => viewOnly || profile.value?.submitted === true)
  /** Another phone was first; what was written here can still be looked at. */
  const unsent = computed(() => profile.value?.submitted === true && !blank())
  const showsUnsent = ref(false)

  const submitError = ref('')
  const fieldErrors = ref<ProfileErrors>({})
  const form = computed({
    get: () => (readonly.value && !showsUnsent.value ? profile.value!.values : written.value),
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
    async arrived(values) {
      const answer = await ask()
      return answer.submitted === true && sameProfile(profileValues(answer), values)
    },
    async refused(refusal: RequestError) {
      if (leadsToLogin(refusal)) return
      const another = errorCode(refusal) === SUBMITTED
      submitError.value = another ? EARLIER_STANDS : refusalWords(refusal, '保存失败，已保留本地草稿，请稍后重试。')
      if (!another) return
      toast(EARLIER_STANDS)
      await page.reload()
    },
    done(sent, answer) {
      const submitted = !answer || answer.submitted === true
      if (submitted) draft.clear()
      else draft.taken('saved', sent)
      profile.value = { ...profile.value!, submitted, values: answer ? profileValues(answer) : sent }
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
    unsent,
    showsUnsent,
    dropUnsent() {
      showsUnsent.value = false
      draft.clear()
    },
    error: computed(() => submitError.value || (unkept.value && !readonly.value ? NO_ROOM : '')),
    fieldErrors,
    running: handIn.running,
    submit,
    goBack,
  }
}
