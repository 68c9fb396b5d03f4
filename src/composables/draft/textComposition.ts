let isComposing = false
for (const type of ['compositionstart', 'compositionend', 'focusout']) {
  addEventListener(type, () => {
    isComposing = type === 'compositionstart'
  })
}

/**
 * Whether the user is typing Latin letters that the keyboard will turn into Chinese characters. Until then, the text
 * field shows the letters, but the draft doesn't contain them. So the draft may be empty although the field isn't.
 */
export const isComposingText = () => isComposing
