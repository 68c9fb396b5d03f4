import { expect, test } from 'vitest'
import { h, nextTick, ref, type Component } from 'vue'
import { cleanName } from '@/components/form/text'
import TextField from '@/components/form/TextField.vue'
import { bindModel, getInput, renderOnPage, dispatchOnInput, replaceText } from '../support/renderOnPage'

/** Without the cast, TypeScript complains that the type of the props is too complex. */
const UntypedTextField = TextField as Component

// While the user types Chinese with an input method, the input contains pinyin, such as "xiao'ming". Removing the
// apostrophe would interrupt the input method.
test.each(['compositionend', 'blur'])('a text field cleans and truncates a name only after %s', async (endEvent) => {
  const name = ref('欧阳')
  const placeholder = ref('')
  await renderOnPage(() =>
    h(UntypedTextField, { ...bindModel(name), max: 5, clean: cleanName, placeholder: placeholder.value }),
  )
  await dispatchOnInput('compositionstart')
  await replaceText("欧阳xiao'ming tong")
  placeholder.value = '姓名' // This renders the field again, which must not replace its text.
  await nextTick()
  expect(getInput().value).toBe("欧阳xiao'ming tong")
  expect(name.value).toBe('欧阳')

  await replaceText('欧阳小明！同学')
  await dispatchOnInput(endEvent) // `cleanName` removes "！", and `max` cuts off "学".
  expect(getInput().value).toBe('欧阳小明同')
  expect(name.value).toBe('欧阳小明同')
})

test('a text field keeps a space at the end although the model is trimmed, but shows a new value of the model', async () => {
  const street = ref('')
  await renderOnPage(() => h(UntypedTextField, { ...bindModel(street), modelModifiers: { trim: true } }))
  await replaceText('长安街 ')
  expect(getInput().value).toBe('长安街 ')
  expect(street.value).toBe('长安街')

  street.value = '南京路'
  await nextTick()
  expect(getInput().value).toBe('南京路')
})
