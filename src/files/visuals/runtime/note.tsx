/** Stands in for a component that can't be shown. */
export function Note({ error }: { error: unknown }) {
  const detail = error instanceof Error ? error.message : String(error);
  return (
    <div className="korvu-note" role="alert">
      <p className="korvu-note-title">{"This couldn't be shown"}</p>
      <p className="korvu-note-detail">{detail}</p>
    </div>
  );
}
