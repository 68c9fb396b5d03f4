import { addOrUpdateVlVolunteerInfo, getVolunteer } from '@/apis/activity'
import { required } from '@/apis/http'
import { fieldsOf, objectionTo, personOf } from '@/features/archives/person'
import { useDraft, useHandIn, useRecord } from '@/habits'
import { onReturn, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBindPhone } from '@/services/bindPhone'
import { passPhone } from '@/store/gate'
import { lacksPhone, session } from '@/store/session'

/** Becoming a volunteer by somebody's invitation. */
export function useApplication() {
  const { promoteId } = usePage().query
  const { value: person, taken } = useDraft(
    () => 'volunteer',
    () => personOf({}),
    { omits: ['phone'] }, // the account's, and never typed
  )
  let applied = false
  let askedForPhone = false

  const isVolunteer = useRecord(async () => {
    const { status } = required(await getVolunteer())
    if (status || applied) return true
    if (!lacksPhone()) person.value.phone = session.userinfo.telephone ?? ''
    // Once a visit: whoever backs out of the binding page isn't sent there again.
    else if (!askedForPhone) {
      askedForPhone = true
      void goBindPhone()
    }
    return false
  })
  onReturn(isVolunteer.reload)

  const send = useHandIn({
    single: true,
    send: (fields: ReturnType<typeof fieldsOf>, signal) =>
      addOrUpdateVlVolunteerInfo({ ...fields, seniorId: promoteId || 0 }, { signal }),
    arrived: async () => Boolean(required(await getVolunteer()).status),
    done() {
      toast('申请成功')
      taken('done', person.value)
      applied = isVolunteer.data.value = true
    },
    verb: '申请',
  })
  function apply() {
    if (!passPhone()) return
    const objection = objectionTo(person.value, 'volunteer')
    return objection ? toast(objection) : send(fieldsOf(person.value))
  }

  return { person, isVolunteer, apply }
}
