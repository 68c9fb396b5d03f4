/**
 * The arithmetic of `ScaleRuler`. An offset is the distance in px from the start of the ruler to the line that marks
 * the value.
 */

interface ScaleSettings {
  min: number | string
  max: number | string
  /** Each tick counts 1. Otherwise each counts 0.1. */
  hasWholeNumbers: boolean
  /** In px. */
  tickDistance: number
}

export type InitialValue = 'min' | 'max' | 'center' | (string & {}) | number

/** Every tenth tick is long and has a label. */
export const TICKS_PER_LABEL = 10

export function createScale({ hasWholeNumbers, tickDistance, ...limits }: ScaleSettings) {
  const min = parseWholeNumber(limits.min, 0)
  const max = parseWholeNumber(limits.max, 100)
  const center = (min + max) / 2
  const ticksPerUnit = hasWholeNumbers ? 1 : 10
  /** With whole numbers, the ruler measures food in portions of 10 g, and there has to be at least one. */
  const minValue = hasWholeNumbers ? Math.max(min, 1) : min

  const getOffset = (value: number) => Math.round((value - min) * ticksPerUnit * tickDistance)

  /** The value of the tick that is nearest to an offset. */
  function getValueAt(offset: number): number {
    const value = (min * ticksPerUnit + Math.round(offset / tickDistance)) / ticksPerUnit
    return Math.min(max, Math.max(minValue, value))
  }

  function getInitialValue(active: InitialValue): number {
    const namedValues: Partial<Record<InitialValue, number>> = { min, max, center }
    const requested = active ? (namedValues[active] ?? Number(active)) : min
    const isInRange = requested >= min && requested <= max
    return getValueAt(getOffset(isInRange ? requested : center))
  }

  /** The labels of the long ticks. On a scale of whole numbers they are `step` apart, whatever the value of a tick. */
  function createLabels(step: number): number[] {
    const count = Math.floor(((max - min) * ticksPerUnit) / TICKS_PER_LABEL) + 1
    return Array.from({ length: count }, (_, index) => min + index * (hasWholeNumbers ? step : 1))
  }

  return { min, max, length: getOffset(max), getOffset, getValueAt, getInitialValue, createLabels }
}

function parseWholeNumber(value: number | string, fallback: number) {
  const parsed = Number.parseInt(String(value))
  return Number.isNaN(parsed) ? fallback : parsed
}
