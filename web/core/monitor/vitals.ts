import { onCLS, onLCP } from 'web-vitals'
import { uuid } from './uuid'

interface Metric {
  name: string
  id: string
  delta: number
}

/**
 * Measures layout shifts, the time until the largest element is visible, and the delay of the first tap. Calls `onMetric` with each result.
 * `delta` is a time in milliseconds. For layout shifts, which can be reported several times, `delta` is the increase of their score since
 * the last report.
 */
export function watchVitals(onMetric: (metric: Metric) => void) {
  onCLS(onMetric)
  onLCP(onMetric)
  if (!PerformanceObserver.supportedEntryTypes?.includes('first-input')) return
  new PerformanceObserver((list, observer) => {
    const [tap] = list.getEntries() as PerformanceEventTiming[]
    if (!tap) return
    observer.disconnect()
    onMetric({ name: 'FID', id: uuid(), delta: tap.processingStart - tap.startTime })
  }).observe({ type: 'first-input', buffered: true })
}
