import { shallowRef, watch, type Ref } from 'vue'
import { fit, type Cleaner } from './text'

type Box = HTMLInputElement | HTMLTextAreaElement

/**
 * Ties a box to its text, cleaned and cut. Chinese is typed through Latin letters, blanks and apostrophes,
 * so while the keyboard composes the box is left alone and the model doesn't change.
 *
 *     const { shown, listeners } = useTyping(text, () => ({ max: 5, clean: cleanName }))
 *     <input :value="shown" v-on="listeners" />
 */
export function useTyping(model: Ref<string>, rules: () => { max?: number; clean?: Cleaner }) {
  const shown = shallowRef(model.value)
  let composing = false

  // A model that is kept trimmed must not swallow the blank between two words.
  watch(model, (text) => {
    if (!composing && (!text || text !== shown.value.trim())) shown.value = text
  })

  function take(event: Event) {
    const box = event.target as Box
    if (!composing) tidy(box)
    shown.value = box.value
    if (!composing) model.value = box.value
  }

  function tidy(box: Box) {
    const { max = Infinity, clean } = rules()
    // A stored text that is too long can still be shortened sign by sign.
    const room = Math.max(max, model.value?.length ?? 0)
    const { text, caret } = fit(box.value, box.selectionEnd ?? box.value.length, room, clean)
    if (text === box.value) return
    box.value = text
    box.setSelectionRange(caret, caret)
  }

  function finish(event: Event) {
    if (!composing) return
    composing = false
    take(event)
  }

  const listeners = {
    input: take,
    compositionstart: () => {
      composing = true
    },
    compositionend: finish,
    // Some keyboards never say that they have finished when the box is left.
    blur: finish,
  }
  return { shown, listeners }
}
