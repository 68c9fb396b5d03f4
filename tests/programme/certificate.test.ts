import { expect, test } from 'vitest'
import { paintCertificate } from '@/pages/zarvic/license/certificate'

/**
 * Draws a license on a fake canvas, in which all characters are as wide as the font is high. Returns the position of
 * each line.
 */
function getLinePositions(periodName: string): number[] {
  const positions: number[] = []
  const canvasContext = {
    font: '',
    drawImage() {},
    measureText: (text: string) => ({ width: text.length * parseInt(canvasContext.font) }),
    fillText: (_text: string, _x: number, y: number) => positions.push(y),
  }
  const certificate = { name: '安安', periodName, issuedAt: '2024-05-01T08:00:00Z', issuer: '学院' }
  paintCertificate(canvasContext as never, new Image(), certificate)
  return positions
}

test('a long name of a class takes two lines on the license', () => {
  const ROW_Y = { name: 744, periodName: 826, issuedAt: 906, issuer: 990 }
  const LINE_OFFSET = 12
  expect(getLinePositions('班'.repeat(20))).toEqual([
    ROW_Y.name,
    ROW_Y.periodName - LINE_OFFSET,
    ROW_Y.periodName + LINE_OFFSET,
    ROW_Y.issuedAt,
    ROW_Y.issuer,
  ])
})

test('a license cannot be drawn if the name of the class needs more than two lines', () => {
  expect(() => getLinePositions('班'.repeat(40))).toThrow('发证信息过长')
})
