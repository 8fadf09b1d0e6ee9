/** What browsers and phones send requests with, for tests that talk to a real server from Node. */
class NodeXhr {
  status = 0;
  responseText = '';
  onload = () => {};
  onerror = () => {};
  onabort = () => {};
  onloadend = () => {};
  onprogress = () => {};
  readonly upload = {};
  #url = '';
  #method = '';
  readonly #headers = new Headers();
  readonly #aborting = new AbortController();
  #answered = new Headers();

  open(method: string, url: string): void {
    this.#method = method;
    this.#url = url;
  }

  setRequestHeader(name: string, value: string): void {
    this.#headers.set(name, value);
  }

  getAllResponseHeaders(): string {
    return [...this.#answered].map(([name, value]) => `${name}: ${value}\r\n`).join('');
  }

  abort(): void {
    this.#aborting.abort();
  }

  async send(body?: BodyInit): Promise<void> {
    const { signal } = this.#aborting;
    try {
      const request = { method: this.#method, headers: this.#headers, body, signal };
      const answer = await fetch(this.#url, request);
      const decoder = new TextDecoder();
      for await (const piece of answer.body ?? []) {
        this.responseText += decoder.decode(piece, { stream: true });
        this.onprogress();
      }
      this.status = answer.status;
      this.#answered = answer.headers;
      this.onload();
    } catch {
      if (signal.aborted) this.onabort();
      else this.onerror();
    }
    this.onloadend();
  }
}

Object.assign(globalThis, { XMLHttpRequest: NodeXhr });
