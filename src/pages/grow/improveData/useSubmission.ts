import { watch } from 'vue'
import { getSelfCheckUserInfo, submitSelfCheck } from '@/apis/growth'
import { required } from '@/apis/http'
import { birthdayOf, localMidnight } from '@/components/form/person/birthday'
import { readAnswers } from '@/features/selfCheck/fill/answers'
import { removeCheckData } from '@/features/selfCheck/fill/drafts'
import { fillOf } from '@/features/selfCheck/fill/query'
import { useCheckHandIn } from '@/features/selfCheck/fill/useCheckHandIn'
import { aboutCheck, usePersonalData, type PersonalData } from '@/features/selfCheck/fill/usePersonalData'
import { useCover, useRecord } from '@/habits'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'

const MISSING: Array<[keyof PersonalData, string]> = [
  ['name', '姓名不能为空'],
  ['birthday', '请选择出生日期'],
  ['height', '请完善身高信息'],
  ['weight', '请完善体重信息'],
]

/** The last page of a fill: who the check is about, and sending it. */
export function useSubmission() {
  const page = usePage()
  const cover = useCover()
  const fill = fillOf(page.query)
  const { source, friendId, promoteId } = fill.nextPageObj
  const answers = readAnswers()
  const whose = { formId: fill.id, friendId }
  const { value: person, meet, taken } = usePersonalData(() => whose)

  const known = useRecord(() => getSelfCheckUserInfo({ sex: fill.sex, friendId: friendId || undefined }))
  watch(known.data, (found) => {
    const { name = '', birthday, height, weight } = found ?? {}
    const typed = person.value
    const whole = {
      name: typed.name || name,
      birthday: typed.birthday || birthdayOf(birthday),
      height: typed.height || height,
      weight: typed.weight || weight,
    }
    if (Object.values(typed).some(Boolean)) person.value = whole
    else meet(whole)
  })

  const content = () => {
    const { birthday } = person.value
    return { sex: fill.sex, ...person.value, birthday: birthday && localMidnight(birthday), ...answers }
  }
  const send = useCheckHandIn({
    about: () => aboutCheck(whose),
    whose,
    async send(check, signal) {
      const uncover = cover('正在提交中...')
      try {
        return required((await submitSelfCheck(check, { signal }))?.selfCheckId)
      } finally {
        uncover()
      }
    },
    // Who the check is about may still be on its way from the server.
    holds: (check) => Object.entries(content()).every(([name, now]) => !now || String(check[name]) === String(now)),
    empty() {
      removeCheckData(whose)
      taken('saved', person.value)
    },
    query: { submit: 1 },
  })

  async function submit() {
    const missing = MISSING.find(([field]) => !person.value[field])
    if (missing) return toast(missing[1])
    await send({
      id: fill.id,
      ...content(),
      newDiseaseIds: '',
      shareId: promoteId || undefined,
      friendId: friendId || undefined,
      source: source || undefined,
    })
  }

  return { fill, person, known, submit }
}
