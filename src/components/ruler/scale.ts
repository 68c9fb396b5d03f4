/**
 * The arithmetic of `ScaleRuler`. An offset is the distance in px from the start of the ruler to the line that marks
 * the value.
 */

import { clamp } from '@/utils/numbers'

interface ScaleSettings {
  /** A whole number, also as text. */
  min: number | string
  /** A whole number, also as text. */
  max: number | string
  /** Whether the ticks are 1 apart. If not, they are 0.1 apart. */
  hasWholeNumbers: boolean
  /** The distance between two ticks, in px. */
  tickDistance: number
}

/**
 * A number, also as text, or the name of a position. An empty text and the number 0 stand for "not chosen yet", which
 * is the same as `min`. `string & {}` makes editors suggest the three names.
 */
export type InitialValue = 'min' | 'max' | 'center' | (string & {}) | number

/** Every tenth tick is long and has a label. */
export const TICKS_PER_LABEL = 10

export function createScale(settings: ScaleSettings) {
  const { hasWholeNumbers, tickDistance } = settings
  const min = parseWholeNumber(settings.min, 0)
  const max = parseWholeNumber(settings.max, 100)
  const center = (min + max) / 2
  const ticksPerUnit = hasWholeNumbers ? 1 : 10
  /** With whole numbers, the ruler measures an amount, such as portions of a food. Nobody can choose 0 portions. */
  const minValue = hasWholeNumbers ? Math.max(min, 1) : min

  const valueToOffset = (value: number) => Math.round((value - min) * ticksPerUnit * tickDistance)

  /** Returns the value of the tick that is nearest to the offset. */
  function offsetToValue(offset: number): number {
    // Calculated in whole ticks, because adding tenths gives rounding errors: 0.1 + 0.2 isn't 0.3.
    const ticksFromZero = min * ticksPerUnit + Math.round(offset / tickDistance)
    return clamp(ticksFromZero / ticksPerUnit, minValue, max)
  }

  /** Returns the value of a tick. An initial value that isn't on the ruler is replaced by its center. */
  function getInitialValue(initialValue: InitialValue): number {
    const value = parseInitialValue(initialValue)
    const isOnRuler = value >= min && value <= max // False for NaN, too.
    return offsetToValue(valueToOffset(isOnRuler ? value : center))
  }

  function parseInitialValue(initialValue: InitialValue): number {
    if (!initialValue || initialValue === 'min') return min
    if (initialValue === 'max') return max
    if (initialValue === 'center') return center
    return Number(initialValue)
  }

  /**
   * Returns the labels of the long ticks, from `min` on. With whole numbers, they are `wholeNumberStep` apart, which
   * may differ from the distance of the values. With tenths, there is a label for each whole number.
   */
  function createLabels(wholeNumberStep: number): number[] {
    const count = Math.floor(((max - min) * ticksPerUnit) / TICKS_PER_LABEL) + 1
    const step = hasWholeNumbers ? wholeNumberStep : 1
    return Array.from({ length: count }, (_, index) => min + index * step)
  }

  return { minValue, max, length: valueToOffset(max), valueToOffset, offsetToValue, getInitialValue, createLabels }
}

function parseWholeNumber(value: number | string, fallback: number): number {
  const parsed = Number.parseInt(String(value))
  return Number.isNaN(parsed) ? fallback : parsed
}
