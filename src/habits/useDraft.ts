import { readonly, ref, shallowRef, watch, type Ref } from 'vue'
import { storage } from '@/platform/storage'
import { formerAccount } from '@/store/lastMember'
import { draftsOf, userId } from '@/store/session'
import { isRecord } from '@/utils/json'
import { lettersIn, sameWords } from '@/utils/text'

export interface Draft<T> {
  /** What stands in the box or the form. */
  value: Ref<T>
  /** Another draft of the same thing, which the server has kept: offered, and never put over what is there. `DraftNotes` draws it. */
  offered: Readonly<Ref<T | undefined>>
  /** Puts the offered draft into the box, and offers what stood there: both stay until one is dismissed or sent. */
  swap(): void
  /** Keeps what is there; the other draft isn't offered again. */
  dismiss(): void
  /** The phone had no room for it: it lasts only as long as the app runs. */
  unkept: Readonly<Ref<boolean>>
  /** The server's draft has come. */
  meet(found: T): void
  /**
   * The server has this, and what was written on meanwhile stays. `done`: handed in, it leaves the box. `saved`: handed in,
   * and it stands there as the server's record. `draft`: the server keeps it as its draft.
   */
  taken(by: 'done' | 'saved' | 'draft', sent: T): void
  /** Drops the text, here and on the phone. */
  clear(): void
}

interface Kept<T> {
  value: T
  /** The server's draft that it grew out of. */
  from: T
  /** What is offered beside it, where only the phone has that. */
  other?: T
}

/** A form is written on in place, and what it grew out of must not change with it. */
const copy = <T>(one: T, written: (one: T) => string = JSON.stringify): T =>
  typeof one === 'object' ? (JSON.parse(written(one)) as T) : one

/** Chinese is typed through Latin letters, which stand in a box before it has a text. */
let composing = false
for (const type of ['compositionstart', 'compositionend', 'focusout'])
  addEventListener(type, () => (composing = type === 'compositionstart'))

interface DraftOptions {
  /** Fields that never lie in storage, such as the phone number of a form; leaving has to ask for them. */
  omits?: string[]
}

/**
 * What somebody types stays on the phone until the server has it, whatever happens to page, login or app. `about` names
 * what it is for, such as `comment:12`, and answers nothing while there is no such thing. Only what differs from the
 * server's own draft is kept. Not for phone numbers, passwords, identity numbers and accounts: those need `useLeaving`.
 *
 *     const { value: text, taken } = useDraft(() => `comment:${postId}`, () => '')
 */
export function useDraft<T>(
  about: () => string | undefined,
  blank: () => T,
  { omits = [] }: DraftOptions = {},
): Draft<T> {
  const written = (one: unknown) => JSON.stringify(one, (name, field: unknown) => (omits.includes(name) ? '' : field))
  const storable = (one: T): T => (omits.length ? copy(one, written) : one)
  const text = (one: unknown) => written(typeof one === 'string' ? one.trim() : one)
  const same = (one: unknown, other: unknown) => text(one) === text(other)
  /** The server may give a text back without its emoji or with other signs; that makes no other draft of it. */
  const alike = (one: T, other: T) =>
    same(one, other) || (typeof one === 'string' && lettersIn(one) !== '' && sameWords(one, String(other)))
  const value = ref(blank()) as Ref<T>
  const offered = shallowRef<T>()
  const unkept = ref(false)
  let from = blank()
  /** What is offered may stand nowhere else. */
  let keepsOther = false
  let key: string | undefined
  let owner: number | undefined

  const isBlank = (one: T) => same(one, blank())
  /** The form may have got new fields since an earlier version of the app kept it. */
  const complete = <K extends T | undefined>(kept: K): K => (isRecord(kept) ? { ...blank(), ...kept } : kept)

  function open(name: string | undefined) {
    owner = userId()
    key = name && draftsOf(owner) + name
    const kept = key ? storage.get<Kept<T>>(key) : undefined
    offered.value = complete(kept?.other)
    keepsOther = kept?.other !== undefined
    from = complete(kept?.from) ?? blank()
    value.value = complete(kept?.value) ?? blank()
  }
  /** What somebody has written as a guest, or under another account of theirs, stays; what they left here before is offered. */
  function adopt(member?: number) {
    if (!key || member === undefined || member === owner) return
    if (owner !== undefined && owner !== formerAccount) return open(about()) // somebody else's phone now
    const mine = value.value
    storage.remove(key)
    open(about())
    if (!isBlank(value.value)) {
      if (isBlank(mine)) return
      if (!same(mine, value.value)) {
        offered.value = value.value
        keepsOther = true
      }
    }
    value.value = mine // also what is never stored
  }
  function keep() {
    if (!key) return
    const other = keepsOther ? offered.value : undefined
    const nothingNew = other === undefined && (isBlank(value.value) || same(value.value, from))
    if (nothingNew) storage.remove(key)
    const kept: Kept<T> = { value: storable(value.value), from: storable(from), other: other && storable(other) }
    unkept.value = !nothingNew && !storage.setDraft(key, kept)
  }
  watch(about, open, { immediate: true, flush: 'sync' })
  watch(userId, adopt, { flush: 'sync' })
  watch(value, keep, { deep: true, flush: 'sync' })

  function rest(on: T) {
    from = copy(on)
    keep()
  }
  function offerNothing() {
    offered.value = undefined
    keepsOther = false
  }
  return {
    value,
    offered: readonly(offered) as Readonly<Ref<T | undefined>>,
    unkept: readonly(unkept),
    meet(found) {
      const isNew = !alike(found, from) // what the member has emptied stays empty
      const isEmpty = isBlank(value.value) && !(composing && typeof found === 'string')
      if (isNew && isEmpty) value.value = found
      else if (isNew && !isBlank(found) && !alike(found, value.value) && !keepsOther) offered.value = found
      if (!offered.value) rest(found)
    },
    swap() {
      if (offered.value === undefined) return
      const before = value.value
      keepsOther = true
      value.value = offered.value
      offered.value = before
      keep()
    },
    dismiss() {
      const other = offered.value
      offerNothing()
      if (other !== undefined) rest(other)
    },
    taken(by, sent) {
      const nothingSince = same(value.value, sent)
      if (by === 'draft')
        keepsOther = offered.value !== undefined // it was the server's draft until now
      else offerNothing()
      if (by === 'done' && nothingSince) value.value = blank()
      rest(by === 'done' ? blank() : sent)
    },
    clear() {
      offerNothing()
      value.value = blank()
      rest(blank())
    },
  }
}
