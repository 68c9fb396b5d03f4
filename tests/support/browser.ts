/** Runs before every file of unit tests: the phone asks for less motion, and nothing ever scrolls into sight. */
if (typeof document !== 'undefined')
  Object.assign(globalThis, {
    matchMedia: () => ({ matches: true }),
    IntersectionObserver: class {
      observe() {}
      unobserve() {}
      disconnect() {}
    },
  })
