import { reactive, shallowRef, watch } from 'vue'
import { getSelfCheckUserInfo, submitSelfCheck } from '@/apis/growth'
import { required } from '@/apis/http'
import { localMidnight } from '@/components/form/person/birthday'
import { readAnswers } from '@/features/selfCheck/fill/answers'
import { removeCheckData } from '@/features/selfCheck/fill/drafts'
import { fillOf, type Fill } from '@/features/selfCheck/fill/query'
import { ROUTES } from '@/features/selfCheck/routes'
import { whenShown } from '@/features/selfCheck/whenShown'
import { useAction, useCover, useRecord } from '@/habits'
import { replace, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { getDateToDay } from '@/utils/dates'

interface PersonalData {
  name: string
  birthday: string
  height?: number
  weight?: number
}

const MISSING: Array<[keyof PersonalData, string]> = [
  ['name', '姓名不能为空'],
  ['birthday', '请选择出生日期'],
  ['height', '请完善身高信息'],
  ['weight', '请完善体重信息'],
]

/** One for the whole app: a page that is left and opened again can't send the same check twice. */
const send = useAction(async ({ id, sex, nextPageObj }: Fill, answers: object, person: PersonalData) => {
  const { source, friendId, promoteId } = nextPageObj
  const answer = await submitSelfCheck({
    id,
    sex,
    ...person,
    birthday: localMidnight(person.birthday),
    ...answers,
    newDiseaseIds: '',
    shareId: promoteId || undefined,
    friendId: friendId || undefined,
    source: source || undefined,
  })
  const checkId = required(answer?.selfCheckId)
  removeCheckData({ formId: id, friendId })
  return checkId
})

/** The last page of a fill: who the check is about, and sending it. */
export function useSubmission() {
  const page = usePage()
  const cover = useCover()
  const fill = fillOf(page.query)
  const answers = readAnswers()
  const person = reactive<PersonalData>({ name: '', birthday: '' })

  const known = useRecord(() =>
    getSelfCheckUserInfo({ sex: fill.sex, friendId: fill.nextPageObj.friendId || undefined }),
  )
  watch(known.data, (found) => {
    const { name = '', birthday, height, weight } = found ?? {}
    person.name ||= name
    person.birthday ||= getDateToDay(birthday)
    person.height ||= height
    person.weight ||= weight
  })

  // The answer may come while another page lies on top; this one must not stay behind it to be sent again.
  const checkId = shallowRef<number>()
  whenShown(
    () => checkId.value,
    () => replace(ROUTES.result, { ID: checkId.value, submit: 1 }),
  )

  const submit = useAction(async () => {
    const missing = MISSING.find(([field]) => !person[field])
    if (missing) return toast(missing[1])
    const uncover = cover('正在提交中...')
    checkId.value = await send(fill, answers, person)
    uncover()
  })

  return { fill, person, known, submit }
}
