import { shallowRef, watch, type Ref } from 'vue'
import { cleanAndTruncate, type Cleaner } from './text'

type TextInput = HTMLInputElement | HTMLTextAreaElement

/**
 * Binds an input or textarea to `model`. Typed text is cleaned and cut to `max` characters.
 *
 * To write Chinese, users type Latin letters, from which the keyboard composes the characters. Until it has finished,
 * the input isn't cleaned and the model doesn't change: otherwise the letters would be lost.
 *
 *     const { displayedText, listeners } = useTextInput(text, () => ({ max: 5, clean: cleanName }))
 *     <input :value="displayedText" v-on="listeners" />
 */
export function useTextInput(model: Ref<string>, getRules: () => { max?: number; clean?: Cleaner }) {
  const displayedText = shallowRef(model.value)
  let isComposing = false

  watch(model, (text) => {
    if (isComposing) return
    // With `v-model.trim` the model lacks the space that the user has just typed. The input has to keep it.
    if (!text || text !== displayedText.value.trim()) displayedText.value = text
  })

  function update(event: Event) {
    const input = event.target as TextInput
    if (!isComposing) cleanInput(input)
    displayedText.value = input.value
    if (!isComposing) model.value = input.value
  }

  function cleanInput(input: TextInput) {
    const { max = Infinity, clean } = getRules()
    // A stored text may be longer than `max`. It isn't cut at the first key, so that the user can shorten it step by
    // step.
    const maxLength = Math.max(max, model.value?.length ?? 0)
    const { text, caret } = cleanAndTruncate(input.value, input.selectionEnd ?? input.value.length, maxLength, clean)
    if (text === input.value) return
    input.value = text
    input.setSelectionRange(caret, caret)
  }

  function finishComposition(event: Event) {
    if (!isComposing) return
    isComposing = false
    update(event)
  }

  const listeners = {
    input: update,
    compositionstart: () => {
      isComposing = true
    },
    compositionend: finishComposition,
    // Some keyboards don't send `compositionend` when the user leaves the field.
    blur: finishComposition,
  }
  return { displayedText, listeners }
}
