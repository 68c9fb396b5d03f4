/**
 * Runs before every file of unit tests. Adds browser functions that happy-dom lacks: `matchMedia` always matches, so
 * the app shows no animations, and an `IntersectionObserver` never reports that an element is visible.
 */
if (typeof document !== 'undefined')
  Object.assign(globalThis, {
    matchMedia: () => ({ matches: true }),
    IntersectionObserver: class {
      observe() {}
      unobserve() {}
      disconnect() {}
    },
  })
