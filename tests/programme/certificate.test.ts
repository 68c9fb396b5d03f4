/** The picture of the license that students get for passing the final exam. */

import { expect, test } from 'vitest'
import { getCertificateRows, paintCertificate } from '@/pages/zarvic/license/paintCertificate'

/** The vertical positions of the texts on the template, in px. `getCertificateRows` has the same ones. */
const LINE_Y = { name: 744, periodName: 826, issuedAt: 906, issuer: 990 }

/** The two lines of a long text are this far above and below its position, in px. */
const LINE_OFFSET = 12

/**
 * Draws a license on a fake canvas, on which each character is as wide as the font size. Returns the vertical position
 * of each line that was drawn.
 */
function drawLicense({ periodName }: { periodName: string }): number[] {
  const drawnPositions: number[] = []
  const canvasContext = {
    font: '', // Such as `30px sans-serif`. The app sets this before it measures a text.
    drawImage() {},
    measureText: (text: string) => ({ width: text.length * parseInt(canvasContext.font) }),
    fillText: (_text: string, _x: number, y: number) => drawnPositions.push(y),
  }
  const certificate = { name: '安安', periodName, issuedAt: '2024-05-01T08:00:00Z', issuer: '学院' }
  paintCertificate(canvasContext as never, new Image(), getCertificateRows(certificate))
  return drawnPositions
}

test('a long period name takes two lines on the license', () => {
  expect(drawLicense({ periodName: '班'.repeat(20) })).toEqual([
    LINE_Y.name,
    LINE_Y.periodName - LINE_OFFSET,
    LINE_Y.periodName + LINE_OFFSET,
    LINE_Y.issuedAt,
    LINE_Y.issuer,
  ])
})

test('a license cannot be drawn if the period name needs more than two lines', () => {
  expect(() => drawLicense({ periodName: '班'.repeat(40) })).toThrow('发证信息过长')
})
