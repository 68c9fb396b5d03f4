import { describe, expect, it } from 'vitest'
import { formatRichText } from '@/utils/html'
import { queryParams } from '@/utils/query'
import { sensitiveContent } from '@/utils/sensitive'
import { formatText } from '@/utils/text'

const red = (word: string) => `<span style='color:red'>${word}</span>`

describe('formatText', () => {
  it('drops emoji and blanks, and keeps digits and signs', () => {
    expect(formatText(' 张\u3000三😀\r\n#1*\u00a0🇨🇳❤')).toBe('张三#1*')
  })
})

describe('formatRichText', () => {
  const image = '<img style="max-width:100%;height:auto;display:inline-block;margin:10rpx auto;"'

  it('replaces the own size of a picture', () => {
    expect(formatRichText(`<IMG src="a.png" WIDTH="600" height='40' style="float:left">`).replace(/ +/g, ' ')).toBe(
      `${image} src="a.png" >`,
    )
  })

  it.each([
    ['width:600px;color:red', 'max-width:100%;color:red'],
    ['color:red; width: 600px', 'color:red; max-width:100%'],
    ['max-width:90%;border-width:2px;', 'max-width:90%;border-width:2px;'],
  ])('fits the style %s', (style, fitted) => {
    expect(formatRichText(`<p style="${style}">width:1px;</p>`)).toBe(`<p style="${fitted}">width:1px;</p>`)
  })

  it('gives the empty text for nothing', () => expect(formatRichText(null)).toBe(''))
})

describe('sensitiveContent', () => {
  const dots = (count: number) => '.'.repeat(count)

  it.each([
    ['one word in a long text', `${dots(50)}Bad${dots(47)}`, ['bad'], `...${dots(10)}${red('Bad')}${dots(10)}...`],
    ['words 30 apart', `bad${dots(30)}ugly`, ['ugly', 'bad'], `${red('bad')}${dots(30)}${red('ugly')}`],
    [
      'words 31 apart',
      `bad${dots(31)}ugly`,
      ['bad', 'ugly'],
      `${red('bad')}${dots(10)}...<br><br>...${dots(10)}${red('ugly')}`,
    ],
    ['a word inside another', 'a badly b', ['bad', 'badly', 'BAD'], `a ${red('badly')} b`],
    ['overlapping words', 'abcd', ['abc', 'bcd'], red('abcd')],
    ['signs of patterns and HTML', '<b> a+b', ['a+b', ''], `&lt;b&gt; ${red('a+b')}`],
    ['a word across a line break', 'ba\r\nd', ['bad'], red('bad')],
    ['no match', '<i>"fine"</i>', ['bad'], '&lt;i&gt;&quot;fine&quot;&lt;/i&gt;'],
    ['no words', "it's\r\nfine", [], 'it&#39;s\r\nfine'],
  ])('shows %s', (_, text, words, html) => expect(sensitiveContent(text, words)).toBe(html))
})

describe('queryParams', () => {
  it.each([
    ['indices', '?k[0]=a&k[1]=b&n=0'],
    ['brackets', '?k[]=a&k[]=b&n=0'],
    ['repeat', '?k=a&k=b&n=0'],
    ['comma', '?k=a,b&n=0'],
  ] as const)('writes lists as %s', (style, query) => {
    expect(queryParams({ k: ['a', 'b'], n: 0, empty: '', missing: undefined }, true, style)).toBe(query)
  })

  it('keeps a value from adding parameters', () => {
    expect(queryParams({ name: '张&admin=1#x', rate: '5%' }, false)).toBe('name=张%26admin=1%23x&rate=5%25')
  })

  it('is empty without parts', () => expect(queryParams({ a: '' })).toBe(''))
})
