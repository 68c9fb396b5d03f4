import { ref } from 'vue'
import { addOrUpdateVlVolunteerInfo, getVolunteer } from '@/apis/activity'
import { required } from '@/apis/http'
import { fieldsOf, objectionTo, personOf } from '@/features/archives/person'
import { useAction, useRecord } from '@/habits'
import { onReturn, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBindPhone } from '@/services/bindPhone'
import { passPhone } from '@/store/gate'
import { lacksPhone, session } from '@/store/session'

/** Becoming a volunteer by somebody's invitation. */
export function useApplication() {
  const { promoteId } = usePage().query
  const person = ref(personOf({}))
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

  const apply = useAction(async () => {
    if (!passPhone()) return
    const objection = objectionTo(person.value, 'volunteer')
    if (objection) return toast(objection)
    await addOrUpdateVlVolunteerInfo({ ...fieldsOf(person.value), seniorId: promoteId || 0 })
    toast('申请成功')
    applied = isVolunteer.data.value = true
  })

  return { person, isVolunteer, apply }
}
