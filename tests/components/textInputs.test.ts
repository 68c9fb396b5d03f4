import { expect, test } from 'vitest'
import { h, nextTick, ref, type Component } from 'vue'
import {
  cleanAndTruncate,
  cleanAnyPhone,
  cleanName,
  cleanPhone,
  keepDigits,
  toServerText,
  type Cleaner,
} from '@/components/form/text'
import TextField from '@/components/form/TextField.vue'
import { bindModel, getInput, renderOnPage, dispatchOnInput, replaceText } from '../support/renderOnPage'

test.each(['compositionend', 'blur'])('cleans and cuts a name only after %s', async (endEvent) => {
  const name = ref('欧阳')
  const placeholder = ref('')
  await renderOnPage(() =>
    h(TextField as Component, { ...bindModel(name), max: 5, clean: cleanName, placeholder: placeholder.value }),
  )
  await dispatchOnInput('compositionstart')
  await replaceText("欧阳xiao'ming tong")
  placeholder.value = 'This renders the field again.'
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
  await renderOnPage(() => h(TextField as Component, { ...bindModel(street), modelModifiers: { trim: true } }))
  await replaceText('长安街 ')
  expect(getInput().value).toBe('长安街 ')
  expect(street.value).toBe('长安街')

  street.value = '南京路'
  await nextTick()
  expect(getInput().value).toBe('南京路')
})

interface CleaningCase {
  behavior: string
  /** The input's text, with the caret as "|". */
  typed: string
  max: number
  clean?: Cleaner
  result: string
}
test.each<CleaningCase>([
  { behavior: 'cleans before cutting', typed: '138 0000-1000 9|', max: 11, clean: keepDigits, result: '13800001000|' },
  { behavior: 'keeps the end of a full input', typed: '一二新|三四', max: 4, result: '一二|三四' },
  { behavior: 'keeps the place of the caret', typed: '12a|34', max: 9, clean: keepDigits, result: '12|34' },
  { behavior: 'does not cut an emoji in two', typed: '好好😀|', max: 3, result: '好好|' },
  {
    behavior: 'removes the country code of a mainland number',
    typed: '+86 138 0000 1000|',
    max: 15,
    clean: cleanAnyPhone,
    result: '13800001000|',
  },
  {
    behavior: 'keeps an 86 in the middle of a number, even behind the caret',
    typed: '13|861234567',
    max: 11,
    clean: cleanPhone,
    result: '13|861234567',
  },
  {
    behavior: 'keeps the digits of a foreign number',
    typed: '861 234 5678|',
    max: 15,
    clean: cleanAnyPhone,
    result: '8612345678|',
  },
  { behavior: 'removes emoji from a name', typed: '❤️🥰👨‍👩‍👧|', max: 5, clean: cleanName, result: '|' },
])('$behavior', ({ typed, max, clean, result }) => {
  const { text, caret } = cleanAndTruncate(typed.replace('|', ''), typed.indexOf('|'), max, clean)
  expect(`${text.slice(0, caret)}|${text.slice(caret)}`).toBe(result)
})

test('sends each line break as CR LF', () => {
  expect(toServerText(' 一\n二\r\n三\n')).toBe('一\r\n二\r\n三')
})
