/*
 * Checks separate rules of the class programme on small inputs: turning the handbook's HTML into
 * plain sections, marking refused words, fitting text on a certificate, comparing the figures of a
 * completion list, and handing over old drafts. The tests share no data. Only the completion test
 * needs a mocked request, while the certificate is drawn with a stub that records the height of
 * each text.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { zarvicCompletion } from '@/apis/practice'
import { useLegacyDrafts } from '@/features/programme/useLegacyDrafts'
import { getZarvicCompletion } from '@/pages/zarvic/completion/completion'
import { handbookSections } from '@/pages/zarvic/handbook/handbook'
import { paintCertificate } from '@/pages/zarvic/license/certificate'
import { splitAtRejectedWords } from '@/pages/zarvic/record/comments'
import { storage } from '@/platform/storage'

vi.mock('@/apis/practice', () => ({ zarvicCompletion: vi.fn() }))

// In the first case, entities are decoded just once, so `&amp;lt;` becomes `&lt;` and not `<`.
// `&#1114112;` stays as it is, because the highest code point is 1114111. In the second case, text
// before the first heading gets a title of its own, and the script and the empty heading
// disappear.
test.each([
  ['<p>a&amp;lt;b&#x41;&#1114112;</p>', [['手册正文', 'a&lt;bA&#1114112;']]],
  [
    '前言<script>x</script><H2>一</H2><li><a href="https://a.cn">看</a></li><h3></h3>',
    [
      ['使用说明', '前言'],
      ['一', '• 看（https://a.cn）'],
    ],
  ],
])('the handbook’s sections of %s', (html, sections) => {
  expect(handbookSections(html).map(({ title, text }) => [title, text])).toEqual(sections)
})

test('refused words are marked as plain text, the longest first', () => {
  // `a*b` must win over `a*`, which matches at the same place. Case is ignored, `*` is an ordinary
  // character, and the empty word matches nothing.
  expect(
    splitAtRejectedWords('xA*b(', ['a*', 'a*b', '']).map(({ text, isRejected }) => (isRejected ? `[${text}]` : text)),
  ).toEqual(['x', '[A*b]', '('])
})

test('a licence’s row shrinks, then breaks, and is refused beyond two lines', () => {
  const lines: number[] = []
  const pen = {
    font: '',
    drawImage() {},
    // Each character is as wide as the font size, which is read from the start of `font`. A
    // smaller font therefore makes the text narrower, as on a real canvas.
    measureText: (text: string) => ({ width: text.length * parseInt(pen.font) }),
    fillText: (_: string, __: number, y: number) => lines.push(y),
  }
  const paint = (periodName: string) =>
    paintCertificate(pen as never, new Image(), {
      name: '安安',
      periodName,
      issuedAt: '2024-05-01T08:00:00Z',
      issuer: '学院',
    })
  paint('班'.repeat(20))
  // Four fields give five lines of text, because the long period takes two, at 814 and 838.
  expect(lines).toEqual([744, 814, 838, 906, 990])
  expect(() => paint('班'.repeat(40))).toThrow('发证信息过长')
})

test('a completion whose counts, rate and rows disagree is refused', async () => {
  const option = [{ id: 1, label: '一', available: true }]
  const sound = {
    activityId: 1,
    classId: 1,
    status: 'COMPLETED',
    page: 1,
    pageSize: 20,
    updatedAt: '2024-05-01 09:30:00',
    days: option,
    assignments: option,
    groups: option,
    dayId: 1,
    contentId: 1,
    total: 8,
    completed: 1,
    incomplete: 7,
    completionRate: 13,
    members: [{ id: 5, name: '安安', groupNo: 0 }],
  }
  const answered = (change: object) => {
    vi.mocked(zarvicCompletion).mockResolvedValue({ ...sound, ...change } as never)
    return getZarvicCompletion({ activityId: 1, status: 'COMPLETED' })
  }
  expect((await answered({})).members[0].groupName).toBe('未分组')
  // Each change breaks one agreement: 1 of 8 is 12.5 %, which rounds to 13; one completed student
  // needs one row; 1 + 7 is not 9; a reason for an empty list contradicts the chosen assignment;
  // and no group was requested.
  for (const change of [
    { completionRate: 12 },
    { members: [] },
    { total: 9 },
    { emptyReason: 'NO_DAY' },
    { groupNo: 1 },
  ])
    await expect(answered(change)).rejects.toMatchObject({ msg: 'ZV_COMPLETION_RESPONSE_INVALID' })
})

test('an old draft waits for the next visit where its page was left before it loaded', () => {
  storage.set('old', '写了一半')
  const left = effectScope()
  const take = left.run(useLegacyDrafts)!
  left.stop()
  // The order matters, as the items are evaluated from left to right. The stopped scope gets
  // nothing and leaves the draft in storage, the new scope takes it, and only then is the storage
  // empty.
  expect([take('old'), effectScope().run(useLegacyDrafts)!('old'), storage.get('old')]).toEqual([
    undefined,
    '写了一半',
    undefined,
  ])
})
