import { computed, ref, watch } from 'vue'
import { required } from '@/apis/http'
import { getZarvicProfile, saveZarvicProfile } from '@/apis/practice'
import { ACCESS_DENIED, ZarvicError } from '@/features/programme/errors'
import {
  profileRequestValues,
  profileValidationErrors,
  profileValues,
  type ProfileErrors,
  type ProfileValues,
} from '@/features/programme/profile/form'
import { backFromZarvic } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { idOf } from '@/features/programme/values'
import { debounce, useAction } from '@/habits'
import { onHide, onUnload, type Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { profileDraftKey, readProfileDraft, writeProfileDraft } from './drafts'

const CLOSED = '暂时无法打开学员资料'
const NO_ROOM = '本地草稿保存失败，请稍后重试或暂时保留当前页面。'

export function useProfile(query: Query) {
  const activityId = idOf(query.activityId)
  const viewOnly = query.finish === '1'

  const page = useProgrammePage({
    scope: activityId || null,
    async load() {
      const answer = required(await getZarvicProfile({ activityId }))
      const studentId = idOf(answer.studentId)
      if (!studentId) throw new ZarvicError(ACCESS_DENIED)
      const key = profileDraftKey(studentId, activityId)
      const submitted = answer.submitted === true
      // Only the server's word ends a draft; a link that asks for the read-only view doesn't.
      if (submitted) storage.remove(key)
      const draft = submitted || viewOnly ? undefined : readProfileDraft(key)
      return {
        key,
        submitted,
        periodName: answer.periodName,
        values: draft ?? profileValues(answer),
        restored: Boolean(draft),
      }
    },
    entry: { title: '学员资料入口无效', description: '请从当前家庭教育期次重新进入' },
    guest: { title: '请先登录' },
    forbidden: { title: CLOSED, description: '请从您参加的家庭教育期次重新进入' },
    error: { title: CLOSED },
    leave: backFromZarvic,
  })
  const { data: profile } = page
  watch(profile, (loaded) => loaded?.restored && toast('已恢复上次草稿'))

  const submitError = ref('')
  const fieldErrors = ref<ProfileErrors>({})
  /** The last draft found no room. That is a warning, and stops nothing. */
  const unkept = ref(false)
  let pending: { key: string; values: ProfileValues } | undefined

  function flushDraft() {
    flushSoon.cancel()
    if (!pending) return
    unkept.value = !writeProfileDraft(pending.key, pending.values)
    if (!unkept.value) pending = undefined
  }
  const flushSoon = debounce(flushDraft, 500)
  onHide(flushDraft)
  onUnload(flushDraft)

  function changed(values: ProfileValues) {
    submitError.value = ''
    fieldErrors.value = {}
    pending = { key: profile.value!.key, values }
    flushSoon()
  }

  const submit = useAction(async (values: ProfileValues) => {
    const before = profile.value!
    changed(values)
    flushDraft()
    fieldErrors.value = profileValidationErrors(values)
    if (Object.keys(fieldErrors.value).length) {
      submitError.value = '请检查标红内容后再提交。'
      return
    }
    const answer = await saveZarvicProfile({ activityId, ...profileRequestValues(values) }).catch(() => null)
    // An answer without the profile would empty the form.
    if (!answer?.name) {
      submitError.value = unkept.value ? '保存失败，请稍后重试。' : '保存失败，已保留本地草稿，请稍后重试。'
      return
    }
    pending = undefined
    unkept.value = false
    storage.remove(before.key)
    profile.value = { ...before, values: profileValues(answer), submitted: answer.submitted === true, restored: false }
    toast('资料已保存', undefined, 'success')
  })

  function leave() {
    flushDraft()
    if (unkept.value) toast('本地草稿保存失败')
    void backFromZarvic()
  }

  return {
    ...page,
    readonly: computed(() => viewOnly || profile.value?.submitted),
    error: computed(() => submitError.value || (unkept.value ? NO_ROOM : '')),
    fieldErrors,
    unkept,
    changed,
    submit,
    leave,
  }
}
