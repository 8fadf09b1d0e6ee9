export function tick(): void {}

export function notifyBySense(_outcome: 'success' | 'warning' | 'error'): void {}
