import { expect, test } from 'vitest'
import { h, nextTick, ref, type Component } from 'vue'
import { cleanName } from '@/components/form/text'
import TextField from '@/components/form/TextField.vue'
import { bindModel, getInput, renderOnPage, dispatchOnInput, replaceText } from '../support/renderOnPage'

/** Without the cast, TypeScript complains that the type of the props is too complex. */
const AnyTextField = TextField as Component

// While the user composes Chinese characters, the input contains their sound, such as "xiao'ming". Removing the
// apostrophe then would interrupt the composition.
test.each(['compositionend', 'blur'])('cleans and truncates a name only after %s', async (endEvent) => {
  const name = ref('欧阳')
  const placeholder = ref('')
  await renderOnPage(() =>
    h(AnyTextField, { ...bindModel(name), max: 5, clean: cleanName, placeholder: placeholder.value }),
  )
  await dispatchOnInput('compositionstart')
  await replaceText("欧阳xiao'ming tong")
  placeholder.value = '姓名' // This renders the field again, which must not replace its text.
  await nextTick()
  expect(getInput().value).toBe("欧阳xiao'ming tong")
  expect(name.value).toBe('欧阳')

  await replaceText('欧阳小明！同学')
  await dispatchOnInput(endEvent)
  expect(getInput().value).toBe('欧阳小明同')
  expect(name.value).toBe('欧阳小明同')
})

test('keeps a space at the end of the input while the model is trimmed', async () => {
  const street = ref('')
  await renderOnPage(() => h(AnyTextField, { ...bindModel(street), modelModifiers: { trim: true } }))
  await replaceText('长安街 ')
  expect(getInput().value).toBe('长安街 ')
  expect(street.value).toBe('长安街')

  street.value = '南京路'
  await nextTick()
  expect(getInput().value).toBe('南京路')
})
