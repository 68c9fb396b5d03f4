import { shallowRef, watch, type Ref } from 'vue'
import { cleanAndTruncate, type Cleaner } from './text'

type TextInput = HTMLInputElement | HTMLTextAreaElement

interface TextRules {
  maxLength?: number
  clean?: Cleaner
}

/**
 * Binds an input or textarea to `model`. Typed text is cleaned and cut to `maxLength` characters.
 *
 * To write Chinese, users type Latin letters, from which the keyboard composes the characters. Until it has finished,
 * the input isn't cleaned and the model doesn't change: otherwise the letters would be lost.
 *
 *     const { displayedText, listeners } = useTextInput(text, () => ({ maxLength: 5, clean: cleanName }))
 *     <input :value="displayedText" v-on="listeners" />
 */
export function useTextInput(model: Ref<string | undefined>, getRules: () => TextRules) {
  // The server may omit the text that a page puts into the model.
  const getModelText = () => model.value ?? ''
  const displayedText = shallowRef(getModelText())
  let isComposing = false

  watch(getModelText, (text) => {
    if (isComposing) return
    // With `v-model.trim`, the model lacks the space that the user has just typed. The input has to keep it.
    const isTrimmedInput = text !== '' && text === displayedText.value.trim()
    if (!isTrimmedInput) displayedText.value = text
  })

  function handleInput(event: Event) {
    const input = event.target as TextInput
    if (!isComposing) {
      replaceWithCleanText(input)
      model.value = input.value
    }
    displayedText.value = input.value
  }

  function replaceWithCleanText(input: TextInput) {
    const { maxLength = Infinity, clean } = getRules()
    // A stored text may already be too long. Typing doesn't cut it immediately, so that the user can shorten it step by
    // step.
    const allowedLength = Math.max(maxLength, getModelText().length)
    const oldCaret = input.selectionEnd ?? input.value.length
    const { text, caret } = cleanAndTruncate(input.value, oldCaret, allowedLength, clean)
    if (text === input.value) return
    // Set directly: if the clean text equals `displayedText`, Vue sees no change and doesn't update the input.
    input.value = text
    input.setSelectionRange(caret, caret)
  }

  function finishComposition(event: Event) {
    if (!isComposing) return
    isComposing = false
    handleInput(event)
  }

  const listeners = {
    input: handleInput,
    compositionstart: () => {
      isComposing = true
    },
    compositionend: finishComposition,
    // Some keyboards don't send `compositionend` when the user leaves the field.
    blur: finishComposition,
  }
  return { displayedText, listeners }
}
