import { computed, reactive, shallowRef } from 'vue'

/** What the comment box answers just now, and its text. A text stays with its target until the server has taken it. */
export function useUnsent<Target>(keyOf: (target: Target) => string | number) {
  const target = shallowRef<Target>()
  const texts = reactive(new Map<string | number, string>())
  const text = computed({
    get: () => (target.value && texts.get(keyOf(target.value))) ?? '',
    set: (now) => target.value && texts.set(keyOf(target.value), now),
  })

  function close() {
    target.value = undefined
  }

  return {
    target,
    text,
    close,
    taken: (by: Target) => texts.delete(keyOf(by)),
    /** The member may have gone on to another target while this one's text was on its way. */
    closeFor(one: Target) {
      if (target.value && keyOf(target.value) === keyOf(one)) close()
    },
  }
}
